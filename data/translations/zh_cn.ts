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
</TS>
