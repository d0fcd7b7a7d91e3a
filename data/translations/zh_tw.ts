<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/zh_tw.txt. -->
<TS version="2.1" language="zh_TW" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>無法將設定儲存到 %1（%2）。PLEXA 結束後變更將會遺失。</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>巨集和手把功能需要 %1 的使用權限。請管理員將 70-vexlor-plexa.rules 複製到 /etc/udev/rules.d，然後重新啟動電腦。</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>警告</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>耳機資訊</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>更新韌體前，請先中斷其中一個耳機的連接。</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>資訊</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>為改善 Vexlor 耳機的功能，
Plexa 將更新 Vexlor 音訊驅動程式。</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>鍵盤配置</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>請選擇您的鍵盤配置</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>喇叭偵測</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>偵測到 %1 的喇叭已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用喇叭。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>麥克風偵測</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>偵測到 %1 的麥克風已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用麥克風。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>裝置偵測</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>偵測到 %1 的喇叭和麥克風已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用喇叭和麥克風。</translation>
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
        <translation>靈敏度</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>點選以安裝更新。</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Plexa 有可用的更新！</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>音訊驅動程式更新</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>安裝</translation>
    </message>
    <message>
        <source>START</source>
        <translation>開始</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>重新啟動</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>正在安裝</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>正在解除安裝</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>請重新啟動電腦</translation>
    </message>
    <message>
        <source>install</source>
        <translation>安裝</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>解除安裝</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>要在 PLEXA 中使用耳機的全部功能，請在出現提示時按一下「是」以安裝 Brisvane 音訊驅動程式。
請確認底座已連接。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>要在 PLEXA 中使用耳機的全部功能，需要分 4 個步驟更新 Brisvane 音訊驅動程式：
1. 解除安裝舊驅動程式。
2. 重新啟動電腦以完成移除。
3. 安裝新驅動程式。
4. 重新啟動電腦以完成安裝。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>要在 PLEXA 中使用耳機的全部功能，請立即重新啟動電腦。</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>音訊驅動程式未變更，請再試一次。</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>需要重新啟動電腦才能完成音訊驅動程式的%1。請立即重新啟動。</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>開啟</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>完成</translation>
    </message>
</context>
</TS>
