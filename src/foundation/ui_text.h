#pragma once

#include "foundation/interface.h"

#include <QString>

#include <functional>

// The table of all texts that the user sees, in the current language: component 0x0118 of the
// translator module.
class text_provider_i : public interface_i
{
public:
    static constexpr guid iid{"{B4163EA0-CC02-483E-9CFD-A3C23FF275B5}"};
    static constexpr int component = 0x0118;

    virtual QString get_text(int id, int variant) = 0;
    virtual QString get_text_by_key(const QString &key) = 0;
};

// A text by number, empty when there is no provider.
QString get_ui_text(int id, int variant = 0);
QString get_ui_text_by_key(const QString &key);

// Every program and module says once where its texts come from; asked at each text.
void set_text_source(std::function<text_provider_i *()> source);
