#pragma once

#include <QByteArray>

#include <vector>

// What a stored profile consists of, item by item in the order of its stream. Only the first four kinds mean
// something to the suite; the rest is kept as it comes.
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
    bool is_cloned = true;
    std::vector<int> only_for = {}; // models; empty: all
};

struct profile_layout {
    std::vector<int> ids; // the models that share it; a new profile belongs to the first
    std::vector<profile_item> items; // behind the id
    bool takes_any_id = false;
    int id_otherwise = 0; // what a stream without an id counts as; 0: the first
    bool is_made_for_product = false; // a new profile belongs to the product that asked for it
};

const profile_layout *find_profile_layout(int model_id); // null when no model has this id
