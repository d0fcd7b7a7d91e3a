<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Russian. The texts of the configuration lie in texts/ru.txt. -->
<TS version="2.1" language="ru" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Warning</source>
        <translation>Внимание</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Гарнитура</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Отключите одну из гарнитур перед обновлением прошивки.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Раскладка клавиатуры</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Какая раскладка у вашей клавиатуры?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Динамик</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>Динамик %1 выключен. Включите его в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Микрофон</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>Микрофон %1 выключен. Включите его в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Динамик и микрофон</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>Динамик и микрофон %1 выключены. Включите их в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>ОТМЕНА</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Чувствительность</translation>
    </message>
</context>
</TS>
