#include "keys/key_grid.h"

const key_cells &all_key_cells()
{
    static const key_cells cells = [] {
        constexpr const char *rows[] = {
            ".#.####.####.###########",
            "##############.#########",
            "##.############.########",
            "##.###########.##...####",
            "#############.#.#.#.####",
            "####.###.####.#######.#.",
        };
        key_cells found;
        for (int row = 0; row < key_grid_size.height(); ++row)
            for (int column = 0; column < key_grid_size.width(); ++column)
                if (rows[row][column] == '#')
                    found.insert(found.size() + 1, {column, row});
        return found;
    }();
    return cells;
}

key_cells cells_of(const key_layout &layout)
{
    key_cells cells;
    for (const layout_key &key : layout.keys)
        if (all_key_cells().contains(key.id))
            cells[key.id] = all_key_cells()[key.id];
    return cells;
}
