#pragma once

#include "simulated/firmware/boot_loader.h"

// One boot loader for each protocol, each in the file of its name.
using loader_maker = std::unique_ptr<boot_loader>(simulated_device &device);
loader_maker make_legacy_loader, make_ostra_loader, make_pic32_loader, make_melo_loader, make_vintra_loader,
    make_ota_loader, make_radio_loader, make_vendor_loader;

struct loader_row {
    std::vector<int> types;
    loader_maker *make;
    std::vector<simulated_interface> interfaces = {}; // under its own ids, if it has such
    usb_ids ids = {}; // what is 0 is as the product list says
    QByteArrayList stand_ins = {}; // of the vendors' files, below the product's data folder
};
const loader_row *find_loader_row(int type); // null: the product takes no firmware

// Gives each model the boot loader of its product.
void add_boot_loaders(std::vector<simulated_model> &models);

// What a chip of the product holds after an update to this version, by the key of its image.
QByteArray made_up_content(int type, int version, const QByteArray &key = "FW");
