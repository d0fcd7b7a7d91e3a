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
