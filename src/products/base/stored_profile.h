#pragma once

#include "contracts/profile_records.h"
#include "foundation/interface.h"

#include <QByteArray>
#include <QPixmap>

class QIODevice;

// One complete profile of a device model, apart from any device. The monitor keeps and copies such
// profiles and hands them to the configuration program and back as a stream of bytes.
class profile_i : public interface_i
{
public:
    static constexpr guid iid{"{817129B1-78C2-4154-9BD0-8058DC9042E4}"};

    virtual void set_profile_index(int index) = 0; // the owner's own; it is not part of the stream
    virtual int get_profile_index() = 0;
    virtual profile_i *clone_profile() = 0;
    virtual int get_model_id() = 0; // a product type
    virtual quint8 has_custom_image() = 0;
    virtual QString get_profile_name() = 0;
    virtual quint8 get_profile_option() = 0;
    virtual quint8 get_auto_switch() = 0;
    virtual QPixmap &get_image() = 0;
    virtual void set_model_id(int id) = 0;
    virtual void set_profile_name(const QString &name) = 0; // cut to 49 characters
    virtual void set_profile_option(quint8 option) = 0;
    virtual void set_auto_switch(quint8 on) = 0;
    virtual void set_image(const QPixmap &image) = 0;
    virtual void reset_image() = 0;
    virtual QString get_program_path(quint8 index) = 0; // five of them
    virtual void set_program_path(quint8 index, const QString &path) = 0; // refuses paths over 255 characters
    virtual void export_profile_file(QIODevice &device) = 0;

    // False, and nothing changes, when the stream holds a profile of another model, or not a whole one.
    virtual bool import_profile_file(QIODevice &device) = 0;

    virtual ~profile_i() = default;
};

// A new profile of a model's kind; null for models that have none.
profile_i *create_profile(int model_id);

// The same as a device makes it for its list: some devices keep no such list although the kind exists.
profile_i *create_stored_profile(int product_type);
