#pragma once

#include "contracts/key_providers.h"
#include "contracts/product_kernel.h"
#include "kit/partner_keys.h"
#include "utility/key_assignment/function_entry.h"

class function_list;

struct function_place {
    quint8 layer;
    quint16 key;
};

// What a product says about one of its keys.
struct key_facts {
    bool is_remappable = false; // alone it can only type another key
    bool is_caps_lock = false;
    bool is_fn = false;
    bool takes_second = false;
    bool is_flip_shift = false; // how its second layer is reached
    bool has_alt_second = false;
    bool is_thumb = false;
    int thumb = -1;
    bool can_delete = true;
    bool lacks_primary = false; // there is no record for that function
    bool lacks_second = false;
};

// What a layer of a key does. Only the members of its kind mean something.
struct key_function {
    function_word word;
    QString path;
    QString macro_group; // empty when the product does not tell
    QString macro_name;
    std::optional<int> timer_id;
    std::optional<parl_key_info_t> partner;

    QString text() const;
    bool is(const function_entry &entry) const;
};

// The keys of a product as the page sees them, whichever generation of provider stands behind.
class assignment_model
{
public:
    explicit assignment_model(product_kernel_i &product)
        : product(product)
    {
    }
    virtual ~assignment_model() = default;

    virtual bool offers_macros() = 0;
    virtual int most_modifiers() { return 4; }
    virtual key_sections_t sections() = 0;
    virtual key_facts facts(quint16 key) = 0;
    virtual QVector<function_place> used_places() = 0;
    virtual bool can_drop(function_place place, const function_entry &entry) = 0;

    // The product has its say on the marks of the list.
    virtual void report_used() { }
    virtual void offer_for(quint16 key, function_list &list) = 0;

    virtual QString remap_name(quint16 key) = 0;
    virtual quint8 remap(quint16 key) = 0;
    virtual quint8 default_remap(quint16 key) = 0;
    virtual void set_remap(quint16 key, quint8 usage) = 0;

    virtual key_function function(function_place place) = 0;
    virtual function_word default_function(function_place place) = 0;
    virtual void set_function(function_place place, function_word word) = 0;
    virtual void restore(function_place place) = 0;
    virtual void set_macro(function_place place, quint8 group, quint8 index) = 0;
    virtual void clear_macro(function_place place) = 0;

    // These come before the function that needs them.
    virtual void set_path(function_place place, const QString &path) = 0;
    virtual void set_timer(function_place place, int id) = 0;
    virtual void set_partner(function_place place, const parl_key_info_t &info) = 0;

    product_kernel_i &product;
};
