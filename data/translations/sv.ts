<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says in Swedish. The texts of the configuration program are those in texts/sv.txt. -->
<TS version="2.1" language="sv" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Warning</source>
        <translation>Varning</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Headset</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Koppla från det ena headsetet innan du uppdaterar firmwaren.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Tangentbordslayout</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Vilken layout har ditt tangentbord?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Högtalare</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>Högtalaren på %1 är avstängd. Slå på den i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>Mikrofonen på %1 är avstängd. Slå på den i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Högtalare och mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>Högtalaren och mikrofonen på %1 är avstängda. Slå på båda i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>AVBRYT</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Känslighet</translation>
    </message>
</context>
</TS>
