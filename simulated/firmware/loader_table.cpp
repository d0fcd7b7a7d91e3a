#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "foundation/siblings.h"
#include "simulated/firmware/loaders.h"
#include "simulated/firmware/made_up_image.h"

namespace
{
using namespace product;

simulated_interface unnumbered(quint16 usage_page, quint16 usage)
{
    return {{usage_page, usage,
        {{report_kind::input, 0, 65}, {report_kind::output, 0, 65}, {report_kind::feature, 0, 65}}}};
}

const std::vector<loader_row> &loader_rows()
{
    const simulated_interface vendors = unnumbered(0xFF00, 1);
    static const std::vector<loader_row> rows = {
        {{brel_black, halm_gray, pesk, fenk_mk_fx, lidu_membrane, marqen, vask_emp, tavo_plus,
             tavo_plus_force, vask_nuvo_vizor, vask_orva, vambo, vambo_orva, kaldor, kaldor_100_orva,
             halm_orva_black, kaldor2_tkl},
            make_legacy_loader},
        {{ostra}, make_ostra_loader, {unnumbered(1, 0)}},
        {{ixu_air_headset, ixu_air_dongle, qir_max_air}, make_pic32_loader, {vendors}},
        {{melo_200}, make_melo_loader, {unnumbered(0x000C, 1)}, {0x0E6A}},
        {{vask_air}, make_vintra_loader, {unnumbered(1, 0x80)}},
        {{nuvo_air}, make_ota_loader},
        {{zinth_pro_air, vask_xp_air}, make_radio_loader, {}, {}, {"libnordic_x86.so"}},

        {{pelto}, make_vendor_loader, {{}, unnumbered(0xFF00, 0x20)}, {0x04D9}, {"../../libISPDLL.so"}},
        {{pelto_fx}, make_vendor_loader, {vendors}, {}, {"libUSBCmdLib.so"}},
        {{vask_nuvo_ultra_icafe, vask_nuvo_se, melo_100, orva_pad, rt100, kaldor_tkl_pro, vask_pro, teskor,
             vask_xp, kaldor2_mini, kaldor2_max, vask_xp_air_dock},
            make_vendor_loader, {vendors}, {0x04D9}, {"libUSBCmdLib.so"}},
        {{melo_200_dongle}, make_vendor_loader, {vendors}, {0x04CA}, {"firmware/libDongle_DFU.so"}},
        {{vask_pro_air}, make_vendor_loader, {vendors}, {}, {"firmware/libFWUpdater.so"}},
        {{nuvo_sel}, make_vendor_loader, {vendors}, {}, {"firmware/libPXICtrl3318.so"}},
        {{tobu_orva}, make_vendor_loader,
            {{}, {}, {{0x000C, 1, {{report_kind::input, 1, 16}, {report_kind::output, 1, 16}}}}},
            {0x0D8C, 0x0018}, {"firmware/tobu_orva_fw_update64V2"}},
        {{zinth_pro_air_dongle, vask_xp_air_dongle}, make_vendor_loader, {serial_interface}, {},
            {"firmware/mcumgr", "libnordic_x86.so"}},
        {{kaldor2_mini_air}, make_vendor_loader, {serial_interface}, {}, {"firmware/nrfutil"}},
    };
    return rows;
}

usb_ids boot_loader_ids(int type)
{
    const usb_ids own = find_loader_row(type)->ids;
    return {own.vendor ? own.vendor : maker_vendor_id,
        own.product ? own.product : global_func_c::get_updating_pid(type)};
}
} // namespace

const loader_row *find_loader_row(int type)
{
    return find_row(loader_rows(), &loader_row::types, type);
}

void add_boot_loaders(std::vector<simulated_model> &models)
{
    for (simulated_model &model : models) {
        const loader_row *row = model.bluetooth ? nullptr : find_loader_row(model.type);
        if (!row)
            continue;
        model.make_loader = row->make;
        if (row->interfaces.empty())
            continue;
        model.updating_interfaces = row->interfaces;
        model.updating_ids = boot_loader_ids(model.type);
        if (is_like(model.type, {kaldor2_mini_air}))
            model.updating_serial_number =
                is_like(model.type, {kaldor2_mini_air_dongle}) ? "202211952820" : "202211552833";
        if (row->make
            == make_ostra_loader) { // its application listens for the updater on an interface of its own
            model.interfaces.resize(qMax<size_t>(model.interfaces.size(), 3));
            model.interfaces[2] = row->interfaces[0];
        }
    }
}

QByteArray made_up_content(int type, int version, const QByteArray &key)
{
    if (key == "srom")
        return made_up_bytes(key, is_like(type, {vask_emp}) ? 38700 : 4094);
    if (key == "ATTINY" || key == "EXTFLASH" || key == "bset" || key.startsWith("BT_"))
        return made_up_bytes(key, 701);
    const usb_ids application = {maker_vendor_id, global_func_c::get_pid(type)};
    constexpr int ostra_room = 0x8800 - image_head::size;
    const int size = is_like(type, {ostra}) ? qMin(made_up_size, ostra_room) : made_up_size;
    return made_up_image(
        {application, boot_loader_ids(type), quint32(version)}, key.startsWith('s') ? key : "", size);
}
