// The Nuvo SEL, whose sensor is its controller. The sensor vendor's library writes three blocks of parameters
// and then the image. What the factory has measured on this very mouse is carried over into the new
// parameters.

#include "fwflash/updaters/reporting_updater.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_library.h"

#include <QScopeGuard>
#include <QSettings>

namespace
{
constexpr int block_size = 4096;
enum block_selector { first_block = 1, second_block = 2, default_block = 6 };

// Registers that are copied to the place in a block which their low 12 bits name.
struct register_range {
    quint32 first;
    int count;
    bool in_second_block;
};
constexpr register_range measured[] = {{0x1000F185, 4, true}, {0x1000F10A, 14, true}, {0x1000E0D4, 3, false}};

// Bytes 4 to 7 of each of the first four pages check the bytes behind them, one for each place in a word.
void seal_parameter_pages(QByteArray &block)
{
    constexpr int page_size = 256;
    for (int page = 0; page < 4 * page_size; page += page_size) {
        char lanes[4] = {};
        for (int at = 8; at < page_size; ++at)
            lanes[at % 4] ^= block.at(page + at);
        block.replace(page + 4, 4, lanes, 4);
    }
}

class nuvo_sel_updater_c final : public reporting_updater
{
public:
    nuvo_sel_updater_c(int type, const update_context &context)
        : reporting_updater(type, context, "Nuvo SEL")
        , m_image(read_named("file", "m_firmware_file does not exist"))
        , m_parameters(read_named("bset", "m_bset_file does not exist"))
        , m_library(m_files.folder() + "PXICtrl3318.dll", "Firmware update",
              {"PXI_Create", "PXI_Cleanup", "PXI_HidOpen", "PXI_HidClose", "PXI_HidOpenIntf",
                  "PXI_HidCloseIntf", "PXI_Reset3318", "PXI_DevReadReg", "PXI_WritePara3318",
                  "PXI_EraseRtData3318", "PXI_WriteFwBin3318", "PXI_ReadBsetPara3318", "PXI_ReadPara3318",
                  "PXI_EraseShadowPara3318", "PXI_GetFwChksum3318", "PXI_GetParamChksum3318",
                  "PXI_HidWriteBlockLong", "PXI_SaveVendorPrfData3318"})
    {
    }
    ~nuvo_sel_updater_c() override { QSettings("Vexlor", "ZIVODOD").clear(); }

    void firmware_update(const update_target &) override
    {
        m_progress.start(100);
        m_progress.set(2);
        m_handle = m_library.call<void *>("PXI_Create");
        require(m_handle, "PXI_Create_fp failed!");
        const auto clean_up = qScopeGuard([this] { tell("PXI_Cleanup"); });
        m_progress.set(3);
        const usb_address address = open();
        const auto close = qScopeGuard([this] { tell("PXI_HidClose"); });
        m_progress.set(10);
        require(save_profile_datas(address), "save_profile_datas failed!");
        write_parameters();
        m_progress.set(80);
        require(ask("PXI_WriteFwBin3318", m_image.constData(), m_image.size()), "Program firmware failed!");
        tell("PXI_Reset3318");
        m_progress.set(100);
    }

private:
    QByteArray read_named(const char *key, const char *if_missing) const
    {
        const QString path = m_files.folder() + "info.ini";
        require(QFile::exists(path), "Firmware update : Find FW version failed");
        return read_image(
            m_files.folder() + QSettings(path, QSettings::IniFormat).value(key).toString(), if_missing);
    }

    usb_address open()
    {
        for (int tries = 0; tries < 10; ++tries)
            for (const usb_address address : {application_address(m_type), boot_loader_address(m_type)})
                if (ask("PXI_HidOpen", address.vendor, address.product))
                    return address;
        throw firmware_failure{"IsUsbOpened failed!"};
    }

    bool save_profile_datas(usb_address address)
    {
        if (ask("PXI_SaveVendorPrfData3318"))
            return true;
        if (!ask("PXI_HidOpenIntf", address.vendor, address.product, 2))
            return false;
        const bool is_saved =
            ask("PXI_HidWriteBlockLong", 64, padded(to_bytes({0x50, 0x03}), 64).constData());
        tell("PXI_HidCloseIntf");
        return is_saved;
    }

    void write_parameters()
    {
        QByteArray first(block_size, 0), second(block_size, 0), defaults(block_size, 0);
        tell("PXI_ReadBsetPara3318", m_parameters.constData(), first.data());
        tell("PXI_ReadBsetPara3318", m_parameters.constData(), second.data());
        tell("PXI_ReadPara3318", defaults.data(), 1);
        m_progress.set(20);
        carry_over_device_values(first, first_block);
        carry_over_device_values(second, second_block);
        m_progress.set(30);
        seal_parameter_pages(first);
        seal_parameter_pages(second);
        m_progress.set(40);
        tell("PXI_EraseRtData3318");
        m_progress.set(50);
        require(write_block(defaults, default_block), "Write default parameter failed!");
        m_progress.set(60);
        require(write_block(first, first_block) && write_block(second, second_block),
            "Program parameter failed!");
        m_progress.set(70);
        require(ask("PXI_EraseShadowPara3318"), "Erase shadow parameter failed!");
    }

    void carry_over_device_values(QByteArray &block, block_selector selector)
    {
        for (const quint32 address : {0x1000F208, 0x1000E208})
            if (const quint32 word = read_register(address, true); word != 0 && word != 0xFFFFFFFF) {
                block.replace(address & 0xFFF, 4, little_endian(word, 4));
                break;
            }
        for (const auto &[first, count, in_second_block] : measured)
            if (selector == first_block || in_second_block)
                for (quint32 address = first; address < first + count; ++address)
                    block[address & 0xFFF] = char(read_register(address, false));
    }

    quint32 read_register(quint32 address, bool is_word)
    {
        quint32 value = 0;
        tell("PXI_DevReadReg", int(is_word), address, &value);
        return value;
    }

    bool write_block(const QByteArray &block, block_selector selector)
    {
        return ask("PXI_WritePara3318", block.constData(), int(selector));
    }
    template <class... Arguments> bool ask(const char *name, Arguments... arguments)
    {
        return m_library.call<quint8>(name, m_handle, arguments...);
    }
    template <class... Arguments> void tell(const char *name, Arguments... arguments)
    {
        m_library.call<void>(name, m_handle, arguments...);
    }

    const QByteArray m_image;
    const QByteArray m_parameters;
    const vendor_library m_library;
    void *m_handle = nullptr;
};
} // namespace

std::unique_ptr<updater> make_nuvo_sel_updater(int type, const update_context &context)
{
    return std::make_unique<nuvo_sel_updater_c>(type, context);
}
