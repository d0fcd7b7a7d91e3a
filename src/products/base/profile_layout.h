#pragma once

#include <QByteArray>

#include <vector>

// What a profile consists of, item by item in the order of its stream. A product's state has a part of the
// same name for each item that it uses (persistence/fields.h); the others are written as new.
struct profile_item {
    enum kind_t : quint8 {
        data, // profile_data_t
        programs, // game_file_name_t
        picture,
        record,
        byte,
        text,
        list,
        map, // by numbers
    };

    kind_t kind;
    QByteArray content = {}; // of a new record
    std::vector<profile_item> element = {}; // one, of a list or map
    const char *name = nullptr; // of an item that is no element
    std::vector<int> only_for = {}; // models; empty: all
    bool is_wrapped = false; // a list that the stream has as the only element of another, unless it is empty

    bool is_for(int model_id) const;
};

struct profile_layout {
    std::vector<int> ids; // the models that share it, siblings aside; a new profile belongs to the first
    std::vector<profile_item> items; // behind the id
    bool takes_any_id = false;
    int id_otherwise = 0; // what a stream without an id counts as; 0: the first
    bool is_made_for_product = false; // a new profile belongs to the product that asked for it
    bool sensors_differ = false; // the same bytes mean another DPI to each of the models
    bool keeps_stored = true; // profiles beside those on the device
    bool has_fixed_number = false; // of profiles on the device: none can be added or deleted
    bool offers_duplicates = true; // of the profiles on the device

    bool has_model(int model_id) const;
    bool are_alike(int model_id, int other_id) const; // one can use the other's profiles
};

const profile_layout *find_profile_layout(int product_type); // null for a product without profiles
int get_profile_model(int product_type); // the id that its profiles carry: as a rule its own
bool keeps_stored_profiles(int product_type);
bool has_fixed_profiles(int product_type);
bool offers_duplicates(int product_type);
