#pragma once

#include "key_view/key_board.h"

#include <QStringList>

#include <optional>

// A keyboard as a product's module may describe it: pictures, and a file that says where the keys lie in
// them.
//
//     <STYLE> <HOVER count="1" hover0="00A1FF66"/> </STYLE>
//     <REGION value="0" key_count="2">
//         <KEY index="1" x="0" y="0" w="10" h="10"/>
//         <KEY index="2" x="10" y="0" w="10" h="10" regular_polygon="0" polygon="3">
//             <POLYGON x1="10" y1="0" x2="20" y2="0" x3="20" y3="10"/>
//         </KEY>
//     </REGION>
struct layout_files {
    int region = 0;
    QString layout;
    QString key_settings; // an INI file: a group for each key, with mode_<view mode>_selectable and the like
    QString base;
    QString lit;
    QStringList key_images;
    QString legends;
    QStringList color_layers;
};

// Colours that the keys of a file choose by number. They outlast the file that has set them.
struct layout_style {
    QVector<QColor> hover{kb_layout_key_c().hover_color};
    QVector<QColor> select{kb_layout_key_c().select_color};
};

board_pictures read_pictures(const layout_files &files);

// None when the file cannot be opened; of a damaged one the keys before the damage.
std::optional<QVector<kb_layout_key_c>> read_layout_file(
    const QString &path, int region, const QSizeF &scale, layout_style &style);

void apply_key_settings(const QString &path, int mode, QVector<kb_layout_key_c> &keys);
