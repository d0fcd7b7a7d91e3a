// The Tobu Orva and the Ixu USB. The flash program of their audio chip finds its task in the user's settings,
// and reports in Big5: Normal*<text>, Error*<text>, Progress*<percent>, Progress*Finish.

#include "fwflash/updaters/reporting_updater.h"
#include "fwflash/updaters/updaters.h"
#include "fwflash/updaters/vendor_program.h"
#include "platform/processes.h"

#include <QSettings>
#include <QTextCodec>

namespace
{
QSettings task_settings()
{
    return QSettings("Vexlor", "Tobu_Orva");
}

class tobu_orva_updater_c final : public reporting_updater
{
public:
    tobu_orva_updater_c(int type, const update_context &context)
        : reporting_updater(type, context, global_func_c::get_disp_name(type))
        , m_program(
              m_files.folder() + (is_wow64() ? "tobu_orva_fw_update64V2.exe" : "tobu_orva_fw_updateV2.exe"),
              m_name + " update : the flash program is missing")
    {
        read_image(m_files.main_image());
    }
    ~tobu_orva_updater_c() override { task_settings().clear(); }

    void firmware_update(const update_target &) override
    {
        m_progress.start(100);
        write_task();
        write_log(QString("%1 update : exe path = %2").arg(m_name, m_program.path()));
        m_result = false;
        const vendor_program::listener hears = {
            .on_message = [this](const QString &message) { read_message(message); },
            .message =
                QRegularExpression("(Normal|Error|Progress)\\*.*?(?=[*\r\n]|(Normal|Error|Progress)\\*|$)"),
        };
        const int exit_code = m_program.run({}, hears, m_name + " update : the flash program does not start");
        write_log(QString("%1 update : process finished, exit code = %2, exit status %3")
                      .arg(m_name)
                      .arg(exit_code)
                      .arg(exit_code < 0));
        pause(1000);
        const QString result =
            QString("%1 update procedure is finished, result : %2").arg(m_name).arg(m_result);
        require(m_result, result);
        write_log(result);
    }

private:
    void write_task() const
    {
        const QString driver = global_func_c::get_product_data_path(m_type) + "firmware_driver/isousb.inf";
        QSettings task = task_settings();
        task.setValue("driver_path", driver);
        task.setValue("dll_path",
            native_file_name(
                m_files.folder() + (is_wow64() ? "ConfDLL/ConfDLL_x64.dll" : "ConfDLL/ConfDLL.dll")));
        task.setValue("vid", QString::number(maker_vendor_id));
        task.setValue("pid", QString::number(global_func_c::get_pid(m_type)));
        task.setValue("fw_path", m_files.main_image());
        task.setValue("delay", "200");
        write_log(QString("%1 update : driver path = %2").arg(m_name, driver));
    }

    void read_message(const QString &message)
    {
        const QString kind = message.section('*', 0, 0);
        const QString text = QTextCodec::codecForName("Big5")->toUnicode(message.section('*', 1).toLatin1());
        qDebug("out_str %s*%s", qPrintable(kind), qPrintable(text));
        bool is_number = false;
        const int percent = text.toInt(&is_number);
        if (kind == "Normal") {
            write_log(QString("%1 update notify : %2").arg(m_name, text));
        } else if (kind == "Error") {
            write_log(QString("%1 update failed notify : %2").arg(m_name, text));
            m_result = false;
        } else if (is_number || text == "Finish") {
            write_log(QString("%1 update : %2%").arg(m_name, text));
            report_progress(is_number ? percent : 100);
            m_result |= !is_number;
        }
    }

    const vendor_program m_program;
};
} // namespace

std::unique_ptr<updater> make_tobu_orva_updater(int type, const update_context &context)
{
    return std::make_unique<tobu_orva_updater_c>(type, context);
}
