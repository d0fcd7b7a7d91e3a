<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/zh_cn.txt. -->
<TS version="2.1" language="zh_CN" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>无法将设置保存到 %1（%2）。如果 PLEXA 退出时仍无法保存，更改将丢失。</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>宏和手柄功能需要 %1 的使用权限。请管理员将 70-vexlor-plexa.rules 复制到 /etc/udev/rules.d，然后重新启动电脑。</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>警告</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>耳机信息</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>更新固件前，请先断开其中一个耳机。</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>信息</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>为改进 Vexlor 耳机的功能，
Plexa 将更新 Vexlor 音频驱动程序。</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>键盘布局</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>请选择您的键盘布局</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>扬声器检测</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>检测到 %1 的扬声器已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用扬声器。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>麦克风检测</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>检测到 %1 的麦克风已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用麦克风。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>设备检测</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>检测到 %1 的扬声器和麦克风已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用扬声器和麦克风。</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>剩余 %1 小时</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>已断开</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>配置</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>退出</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>您的桌面没有声音设置程序。您可以安装例如 pavucontrol。</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>充电中</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>充电中</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>OK</source>
        <translation>确定</translation>
    </message>
    <message>
        <source>CANCEL</source>
        <translation>取消</translation>
    </message>
</context>
<context>
    <name>CMessage_Box</name>
    <message>
        <source>OK</source>
        <translation>确定</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>灵敏度</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>点击安装更新。</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Plexa 有可用更新！</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>音频驱动程序更新</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>安装</translation>
    </message>
    <message>
        <source>START</source>
        <translation>开始</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>重启电脑</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>正在安装</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>正在卸载</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>请重启电脑</translation>
    </message>
    <message>
        <source>install</source>
        <translation>安装</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>卸载</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>要在 PLEXA 中使用耳机的全部功能，请在出现提示时点击“是”以安装 Brisvane 音频驱动程序。
请确保底座已连接。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>要在 PLEXA 中使用耳机的全部功能，需要分 4 步更新 Brisvane 音频驱动程序：
1. 卸载旧驱动程序。
2. 重启电脑以完成卸载。
3. 安装新驱动程序。
4. 重启电脑以完成安装。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>要在 PLEXA 中使用耳机的全部功能，请立即重启电脑。</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>音频驱动程序未更改，请重试。</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>需要重启电脑才能完成音频驱动程序的%1。请立即重启。</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>打开</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>完成</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>您的 Vask XP Air 至少有一个配置文件分配了宏。
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>今天的更新会使这些宏失效，需要您进行处理。
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>要让宏恢复正常，
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>请在 Plexa 顶部选择 Vask XP Air，
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>点击底部第一个配置文件旁的小箭头并将其导出。
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>请对全部 5 个配置文件执行此操作。
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>然后打开 Vask XP Air 的设置并重置设备。
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>拔下鼠标后重新插入，
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>请直接连接电脑，不要使用 USB 集线器或 KVM 切换器。
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>现在可以用同样的方法重新导入配置文件。
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>这次点击箭头后请选择导入。
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>请对每个配置文件重复此操作。
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>有关导入和导出配置文件的详情，请参阅我们的指南：
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>重要提示</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>您也可以联系我们的技术支持：</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>不再显示此提示。</translation>
    </message>
</context>
</TS>
