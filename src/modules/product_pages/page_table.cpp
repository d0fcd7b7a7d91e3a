#include "modules/product_pages/page_table.h"

// Each in the file of its page; null for a product that has no such page.
using page_maker = std::unique_ptr<product_page>(const page_context &product);
page_maker make_settings_page; // panel_page.cpp
page_maker make_key_page; // key_page.cpp
page_maker make_lighting_page;
page_maker make_preset_page;
page_maker make_sound_page; // panel_page.cpp
page_maker make_microphone_page; // panel_page.cpp
page_maker make_favorites_page; // panel_page.cpp

static constexpr page_maker *makers[] = {
    make_settings_page,
    make_key_page,
    make_lighting_page,
    make_preset_page,
    make_sound_page,
    make_microphone_page,
    make_favorites_page,
};

std::vector<std::unique_ptr<product_page>> make_pages(const page_context &product)
{
    std::vector<std::unique_ptr<product_page>> pages;
    for (page_maker *make : makers)
        if (std::unique_ptr<product_page> page = make(product))
            pages.push_back(std::move(page));
    return pages;
}
