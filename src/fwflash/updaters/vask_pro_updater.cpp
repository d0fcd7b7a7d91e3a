// The wireless Vask Pro and its receiver: one call of the vendor's library does it all, and tells its stages.

#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_library.h"

namespace
{
const QStringList stages = {"START", "Load_FW", "Decode_FW_Image", "Open_Device: %1",
    "Enable_SW_Command_Control", "Set_RF_IC_BootLoader", "Block_Write_Data", "Set_Block_Write: %1",
    "Checksum_Checking", "RESET_DEVICE", "CLOSE_DEVICE"};
constexpr unsigned writing_stage = 7;

std::atomic<update_progress *> current_progress; // the library's callback carries no context

void report_stage(unsigned stage, int value)
{
    if (stage < unsigned(stages.size()))
        write_log("[VPA]STAGE_" + QString(stages[stage]).replace("%1", QString::number(value)));
    if (update_progress *progress = current_progress; progress && stage == writing_stage)
        progress->set(value);
}

class vask_pro_updater_c final : public updater
{
public:
    vask_pro_updater_c(int type, const update_context &context)
        : updater(type, context)
        , m_library(m_files.folder() + "FWUpdater.dll", "Vask Pro Wireless Firmware update",
              {"FWU_Get_FW_ErrorCode", "FWU_Update"})
    {
        read_image(m_files.main_image());
    }

    void firmware_update(const update_target &) override
    {
        m_progress.start(100);
        current_progress = &m_progress;
        const bool is_written =
            m_library.call("FWU_Update", m_files.main_image().toStdU16String().c_str(), &report_stage);
        current_progress = nullptr;
        if (!is_written)
            throw firmware_failure{
                QString("[VPA]firmware update failed.%1").arg(m_library.call("FWU_Get_FW_ErrorCode"))};
        m_progress.set(100);
        const usb_address application = application_address(m_type);
        for (int rounds = 100; !m_progress.wait_for(application, 1, 200); --rounds) {
            qDebug("[VPA] hid_enumerate not find the device: %d", rounds);
            require(rounds > 1, QString("[VPA] %1 wait reset time out").arg(application.product, 16));
        }
        qDebug("[VPA] hid_enumerate find the device");
        qDebug("[VPA] FWU_Update_fp completed!!");
    }

private:
    const vendor_library m_library;
};
} // namespace

std::unique_ptr<updater> make_vask_pro_updater(int type, const update_context &context)
{
    return std::make_unique<vask_pro_updater_c>(type, context);
}
