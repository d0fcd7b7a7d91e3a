<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/zh_tw.txt. -->
<TS version="2.1" language="zh_TW" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>無法將設定儲存到 %1（%2）。如果 PLEXA 結束時仍無法儲存，變更將會遺失。</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>偵測到 %1 的喇叭已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用喇叭。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>麥克風偵測</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>偵測到 %1 的麥克風已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用麥克風。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>裝置偵測</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>偵測到 %1 的喇叭和麥克風已停用。若要使用 PLEXA 中的所有耳機功能，請在音效設定中啟用喇叭和麥克風。</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>剩餘 %1 小時</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>已中斷</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>設定</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>結束</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>您的桌面沒有音效設定程式。您可以安裝例如 pavucontrol。</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>充電中</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>充電中</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>OK</source>
        <translation>確定</translation>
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
        <translation>確定</translation>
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
        <translation>按一下以安裝更新。</translation>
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
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>您的 Vask XP Air 至少有一個設定檔指派了巨集。
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>今天的更新會使這些巨集失效，需要您進行處理。
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>要讓巨集恢復正常，
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>請在 Plexa 頂端選擇 Vask XP Air，
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>按一下底部第一個設定檔旁的小箭頭並將其匯出。
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>請對全部 5 個設定檔執行此操作。
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>然後開啟 Vask XP Air 的設定並重設裝置。
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>拔下滑鼠後重新插入，
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>請直接連接電腦，不要使用 USB 集線器或 KVM 切換器。
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>現在可以用同樣的方法重新匯入設定檔。
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>這次按一下箭頭後請選擇匯入。
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>請對每個設定檔重複此操作。
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>有關匯入和匯出設定檔的詳情，請參閱我們的指南：
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>重要提示</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>您也可以聯絡我們的技術支援：</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>不再顯示此提示。</translation>
    </message>
</context>
</TS>
