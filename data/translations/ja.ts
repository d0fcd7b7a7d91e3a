<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/ja.txt. -->
<TS version="2.1" language="ja" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>設定を%1に保存できません(%2)。PLEXAの終了時にも保存できない場合、変更は失われます。</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>マクロとゲームパッド機能には%1の使用権限が必要です。管理者に 70-vexlor-plexa.rules を /etc/udev/rules.d へコピーしてもらい、コンピューターを再起動してください。</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>警告</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>ヘッドセット情報</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>ファームウェアをアップデートする前に、ヘッドセットを1台取り外してください。</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>情報</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Vexlor ヘッドセットの機能を向上させるため、
Plexa が Vexlor オーディオドライバーを更新します。</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>キーボード配列</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>キーボード配列を選択してください</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>スピーカーの検出</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>%1のスピーカーが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でスピーカーを有効にしてください。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>マイクの検出</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>%1のマイクが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でマイクを有効にしてください。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>デバイスの検出</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>%1のスピーカーとマイクが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でスピーカーとマイクを有効にしてください。</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>残り %1 時間</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>未接続</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>設定</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>終了</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>このデスクトップにはサウンド設定のプログラムがありません。例えばpavucontrolをインストールできます。</translation>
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
        <translation>OK</translation>
    </message>
    <message>
        <source>CANCEL</source>
        <translation>キャンセル</translation>
    </message>
</context>
<context>
    <name>CMessage_Box</name>
    <message>
        <source>OK</source>
        <translation>OK</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>感度</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>クリックして更新をインストールします。</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Plexaの新しい更新があります！</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>オーディオドライバーの更新</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>インストール</translation>
    </message>
    <message>
        <source>START</source>
        <translation>開始</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>PCを再起動</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>インストール中</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>アンインストール中</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>PCを再起動してください</translation>
    </message>
    <message>
        <source>install</source>
        <translation>インストール</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>アンインストール</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>PLEXAでヘッドセットのすべての機能を使うには、確認が表示されたら「はい」をクリックしてBrisvaneオーディオドライバーをインストールしてください。
ドックが接続されていることを確認してください。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>PLEXAでヘッドセットのすべての機能を使うには、Brisvaneオーディオドライバーを4つの手順で更新する必要があります。
1. 古いドライバーをアンインストールします。
2. PCを再起動して削除を完了します。
3. 新しいドライバーをインストールします。
4. PCを再起動してインストールを完了します。</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>PLEXAでヘッドセットのすべての機能を使うには、今すぐPCを再起動してください。</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>オーディオドライバーは変更されませんでした。もう一度お試しください。</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>オーディオドライバーの%1を完了するには再起動が必要です。今すぐPCを再起動してください。</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>開く</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>完了</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Vask XP Airの1つ以上のプロファイルにマクロが割り当てられています。
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>本日の更新によりこれらのマクロは動作しなくなるため、対応が必要です。
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>マクロを再び動作させるには、
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>Plexaの上段でVask XP Airを選び、
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>下段の最初のプロファイルの矢印をクリックしてエクスポートします。
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>5つのプロファイルすべてで行ってください。
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>次に、Vask XP Airの設定を開いてデバイスをリセットします。
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>マウスを取り外してから接続し直します。
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>USBハブやKVMスイッチを使わず、PCに直接接続してください。
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>その後、同じ手順でプロファイルをインポートできます。
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>今回は矢印をクリックしてインポートを選びます。
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>各プロファイルで繰り返してください。
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>インポートとエクスポートの詳細はガイドをご覧ください：
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>重要</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>テクニカルサポートにもお問い合わせいただけます：</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>今後このメッセージを表示しない</translation>
    </message>
</context>
</TS>
