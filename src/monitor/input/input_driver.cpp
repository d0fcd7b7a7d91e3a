#include "monitor/input/input_driver.h"

#include "kit/message_box.h"

#include <QCoreApplication>

bool input_driver::request_install()
{
    return !std::exchange(m_is_requested, true) && !is_refused() && ask_agent(m_kind);
}

void input_driver::tell_user()
{
    if (std::exchange(m_is_told, true))
        return;
    QMetaObject::invokeMethod(
        qApp,
        [node = m_node] {
            const QString advice = QCoreApplication::translate("monitor_kernel_c",
                "Macros and gamepad functions need the right to use %1. Have an administrator copy "
                "70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.");
            const QString rule = "70-vexlor-plexa.rules";
            auto *box = new message_box("VEXLOR PLEXA",
                advice.arg(node).replace(rule, QCoreApplication::applicationDirPath() + '/' + rule));
            box->setAttribute(Qt::WA_DeleteOnClose);
            box->setAttribute(Qt::WA_QuitOnClose, false);
            QObject::connect(qApp, &QCoreApplication::aboutToQuit, box, &QObject::deleteLater);
            box->show();
        },
        Qt::QueuedConnection);
}
