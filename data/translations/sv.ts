<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says in Swedish. The texts of the configuration program are those in texts/sv.txt. -->
<TS version="2.1" language="sv" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Makron och handkontrollsfunktioner behöver åtkomst till %1. Be en administratör kopiera 70-vexlor-plexa.rules till /etc/udev/rules.d och starta om datorn.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Dina inställningar kan inte sparas i %1 (%2). Ändringarna går förlorade om de fortfarande inte kan sparas när PLEXA avslutas.</translation>
    </message>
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
        <source>Information</source>
        <translation>Information</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>För att förbättra Vexlor-headsetets funktioner
uppdaterar Plexa Vexlors ljuddrivrutin.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Högtalaren på %1 är avstängd. Slå på den i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Mikrofonen på %1 är avstängd. Slå på den i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Högtalare och mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Högtalaren och mikrofonen på %1 är avstängda. Slå på båda i ljudinställningarna för att använda headsetets alla funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>%1 tim. kvar</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Frånkopplad</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Inställningar</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Avsluta</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Ditt skrivbord har inget program för ljudinställningarna. Du kan till exempel installera pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Laddar</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Laddar</translation>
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
        <translation>AVBRYT</translation>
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
        <translation>Känslighet</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Klicka för att installera.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Det finns nya uppdateringar för Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Uppdatering av ljuddrivrutin</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALLERA</translation>
    </message>
    <message>
        <source>START</source>
        <translation>STARTA</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Starta om</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALLERAR</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>AVINSTALLERAR</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Starta om datorn</translation>
    </message>
    <message>
        <source>install</source>
        <translation>installationen</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>avinstallationen</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>För att använda alla headsetfunktioner i PLEXA installerar du Brisvanes ljuddrivrutin genom att klicka på JA när du tillfrågas.
Se till att dockan är ansluten.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>För att använda alla headsetfunktioner i PLEXA måste Brisvanes ljuddrivrutin uppdateras i 4 steg:
1. Den gamla drivrutinen avinstalleras.
2. Datorn startas om för att slutföra borttagningen.
3. Den nya drivrutinen installeras.
4. Datorn startas om för att slutföra installationen.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Starta om datorn nu för att använda alla headsetfunktioner i PLEXA.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Ljuddrivrutinen ändrades inte. Försök igen.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Datorn måste startas om för att slutföra %1 av ljuddrivrutinen. Starta om den nu.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>ÖPPNA</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>SLUTFÖR</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Minst en profil på din Vask XP Air har tilldelade makron.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Efter dagens uppdatering fungerar dessa makron inte längre, och du behöver göra något.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>För att få dina makron att fungera igen
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>väljer du din Vask XP Air högst upp i Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>klickar på den lilla pilen vid den första profilen längst ned och exporterar den.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Gör det för alla 5 profiler.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Öppna sedan inställningarna för din Vask XP Air och återställ enheten.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Dra ur musen och anslut den igen,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>direkt till datorn, utan USB-hubb eller KVM-switch.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Nu kan du importera dina profiler igen på samma sätt.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Välj den här gången import när du har klickat på pilen.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Upprepa det för varje profil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Läs mer om import och export av profiler i vår guide:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>VIKTIGT</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Du kan också kontakta vår tekniska support:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Visa inte det här meddelandet igen.</translation>
    </message>
</context>
</TS>
