#pragma once

#include "contracts/common_data.h"
#include "persistence/macros.h"

// The dialog in which the user records, edits and orders macros (component::macro_manager).
class macro_mgr_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{F09149C0-9D6D-4EAE-B52E-8C21DE786A46}"};

    // Works on a copy; the client gets the new list when the user confirms. Returns when the dialog is
    // closed.
    virtual int exec(macro_mgr_fm_client_i *client, const QVector<macro_group_t> *macros) = 0;
    virtual QList<macro_change_t> get_macro_changes() = 0; // for those who keep copies of macros
    virtual void close() = 0;
};

// The dialog that records one new macro for a key (component::macro_quick_recorder).
class macro_quick_recording_fm_i : public interface_i
{
public:
    static constexpr guid iid{"{944A606C-E92C-4E76-B49E-E172B7C7C18A}"};

    // 1 when the user confirms: the macro has then joined the group "My Macros" of the common list.
    virtual int exec(const QVector<macro_group_t> *macros, int product_type) = 0;
    virtual int saved_group_index() = 0; // in the common list as it is now; -1 before a save
    virtual int saved_macro_index() = 0;
    virtual void close() = 0;
};
