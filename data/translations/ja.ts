<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration program stand in texts/ja.txt. -->
<TS version="2.1" language="ja" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>%1のスピーカーが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でスピーカーを有効にしてください。</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>マイクの検出</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>%1のマイクが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でマイクを有効にしてください。</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>デバイスの検出</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>%1のスピーカーとマイクが無効になっています。PLEXAでヘッドセットのすべての機能を使うには、サウンド設定でスピーカーとマイクを有効にしてください。</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>キャンセル</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>感度</translation>
    </message>
</context>
</TS>
