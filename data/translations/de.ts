<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- Was der Monitor selbst sagt. Die Texte der Konfiguration stehen in texts/de.txt. -->
<TS version="2.1" language="de" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Ihre Einstellungen lassen sich nicht in %1 speichern (%2). Änderungen gehen verloren, wenn sie sich beim Beenden von PLEXA immer noch nicht speichern lassen.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Makros und Gamepad-Funktionen brauchen Zugriff auf %1. Lassen Sie einen Administrator 70-vexlor-plexa.rules nach /etc/udev/rules.d kopieren und starten Sie den Computer neu.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Warnung</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Headset</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Bitte trennen Sie eines der Headsets, bevor Sie die Firmware aktualisieren.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Information</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Um die Funktionen des Vexlor-Headsets zu verbessern,
aktualisiert Plexa den Vexlor-Audiotreiber.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Tastaturlayout</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Welches Layout hat Ihre Tastatur?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Lautsprecher</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Der Lautsprecher von %1 ist ausgeschaltet. Schalten Sie ihn in den Klangeinstellungen ein, um alle Funktionen des Headsets in PLEXA zu nutzen.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Das Mikrofon von %1 ist ausgeschaltet. Schalten Sie es in den Klangeinstellungen ein, um alle Funktionen des Headsets in PLEXA zu nutzen.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Lautsprecher und Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Lautsprecher und Mikrofon von %1 sind ausgeschaltet. Schalten Sie beide in den Klangeinstellungen ein, um alle Funktionen des Headsets in PLEXA zu nutzen.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Noch %1 Std.</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Getrennt</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Einstellungen</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Beenden</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Ihr Desktop hat kein Programm für die Klangeinstellungen. Sie können zum Beispiel pavucontrol installieren.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Lädt</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Lädt</translation>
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
        <translation>ABBRECHEN</translation>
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
        <translation>Empfindlichkeit</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Zum Installieren klicken.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Neue Plexa-Updates sind verfügbar!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Aktualisierung des Audiotreibers</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALLIEREN</translation>
    </message>
    <message>
        <source>START</source>
        <translation>STARTEN</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>PC neu starten</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>WIRD INSTALLIERT</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>WIRD ENTFERNT</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>PC neu starten</translation>
    </message>
    <message>
        <source>install</source>
        <translation>Installation</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>Deinstallation</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Um alle Headset-Funktionen in PLEXA zu nutzen, installieren Sie den Brisvane-Audiotreiber, indem Sie bei der Nachfrage auf JA klicken.
Das Dock muss dazu angeschlossen sein.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Um alle Headset-Funktionen in PLEXA zu nutzen, muss der installierte Brisvane-Audiotreiber aktualisiert werden. Das geschieht in 4 Schritten:
1. Der veraltete Treiber wird entfernt.
2. Der PC startet neu, um das Entfernen abzuschließen.
3. Der neue Treiber wird installiert.
4. Der PC startet neu, um die Installation abzuschließen.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Um alle Headset-Funktionen in PLEXA zu nutzen, starten Sie den PC jetzt neu.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Der Audiotreiber wurde nicht geändert. Bitte versuchen Sie es erneut.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Die %1 des Audiotreibers wird mit einem Neustart abgeschlossen. Bitte starten Sie den PC jetzt neu.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>ÖFFNEN</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>FERTIG</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>In mindestens einem Profil Ihrer Vask XP Air sind Makros zugewiesen.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Durch das heutige Update funktionieren diese Makros nicht mehr, und Sie müssen etwas tun.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Damit Ihre Makros wieder funktionieren,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>wählen Sie Ihre Vask XP Air in der oberen Reihe von Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>klicken Sie unten auf den kleinen Pfeil beim ersten Profilplatz und exportieren Sie das Profil.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Tun Sie das für alle 5 Profile.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Öffnen Sie danach die Einstellungen Ihrer Vask XP Air und setzen Sie das Gerät zurück.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Ziehen Sie die Maus ab und schließen Sie sie wieder an,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>und zwar direkt am PC, ohne USB-Hub oder KVM-Switch.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Nun können Sie Ihre Profile auf demselben Weg wieder importieren.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Wählen Sie diesmal nach dem Klick auf den Pfeil den Import.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Wiederholen Sie das für jedes Profil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Mehr zum Import und Export von Profilen finden Sie in unserer Anleitung:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>WICHTIG</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Oder wenden Sie sich an unseren technischen Support:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Diese Meldung nicht mehr anzeigen.</translation>
    </message>
</context>
</TS>
