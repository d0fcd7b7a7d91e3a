<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says in Italian. The texts of the configuration program are those in texts/it.txt. -->
<TS version="2.1" language="it" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>Impossibile salvare le impostazioni in %1 (%2). Le modifiche andranno perse alla chiusura di PLEXA.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Le macro e le funzioni del gamepad devono poter usare %1. Chiedi a un amministratore di copiare 70-vexlor-plexa.rules in /etc/udev/rules.d, poi riavvia il computer.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Attenzione</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Cuffie</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Scollega una delle cuffie prima di aggiornare il firmware.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Layout della tastiera</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Quale layout ha la tua tastiera?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Altoparlante</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>L'altoparlante di %1 è disattivato. Attivalo nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Microfono</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>Il microfono di %1 è disattivato. Attivalo nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Altoparlante e microfono</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>L'altoparlante e il microfono di %1 sono disattivati. Attivali nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>ANNULLA</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Sensibilità</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Fai clic per installarli.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Sono disponibili aggiornamenti di Plexa!</translation>
    </message>
</context>
</TS>
