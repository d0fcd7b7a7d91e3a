<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/zh_cn.txt. -->
<TS version="2.1" language="zh_CN" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>无法将设置保存到 %1（%2）。PLEXA 退出后更改将丢失。</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>检测到 %1 的扬声器已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用扬声器。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>麦克风检测</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>检测到 %1 的麦克风已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用麦克风。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>设备检测</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>检测到 %1 的扬声器和麦克风已被禁用。要使用 PLEXA 中的所有耳机功能，请在声音设置中启用扬声器和麦克风。</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>取消</translation>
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
        <translation>要在 PLEXA 中使用耳机的全部功能，请在出现提示时单击“是”以安装 Brisvane 音频驱动程序。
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
</TS>
