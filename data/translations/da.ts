<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says in Danish. The texts of the configuration program are those in texts/da.txt. -->
<TS version="2.1" language="da" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Makroer og gamepadfunktioner kræver adgang til %1. Bed en administrator om at kopiere 70-vexlor-plexa.rules til /etc/udev/rules.d, og genstart computeren.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Dine indstillinger kan ikke gemmes i %1 (%2). Ændringerne går tabt, hvis de stadig ikke kan gemmes, når PLEXA lukkes.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Advarsel</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Headset</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Fjern det ene headset, før du opdaterer firmwaren.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Information</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>For at forbedre funktionerne i Vexlor-headsettet
opdaterer Plexa Vexlor-lyddriveren.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Tastaturlayout</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Hvilket layout har dit tastatur?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Højttaler</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Højttaleren på %1 er slået fra. Slå den til i lydindstillingerne for at bruge alle headsettets funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Mikrofonen på %1 er slået fra. Slå den til i lydindstillingerne for at bruge alle headsettets funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Højttaler og mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Højttaleren og mikrofonen på %1 er slået fra. Slå begge til i lydindstillingerne for at bruge alle headsettets funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>%1 t. tilbage</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Afbrudt</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Indstillinger</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Afslut</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Dit skrivebordsmiljø har intet program til lydindstillingerne. Du kan for eksempel installere pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Oplader</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Oplader</translation>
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
        <translation>ANNULLER</translation>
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
        <translation>Følsomhed</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Klik for at installere.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Der er nye opdateringer til Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Opdatering af lyddriver</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALLER</translation>
    </message>
    <message>
        <source>START</source>
        <translation>START</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Genstart pc</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALLERER</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>AFINSTALLERER</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Genstart pc'en</translation>
    </message>
    <message>
        <source>install</source>
        <translation>installationen</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>afinstallationen</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>For at bruge alle headsettets funktioner i PLEXA skal du installere Brisvane-lyddriveren ved at klikke på JA, når du bliver spurgt.
Sørg for, at docken er tilsluttet.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>For at bruge alle headsettets funktioner i PLEXA skal Brisvane-lyddriveren opdateres i 4 trin:
1. Den gamle driver afinstalleres.
2. Pc'en genstarter for at afslutte fjernelsen.
3. Den nye driver installeres.
4. Pc'en genstarter for at afslutte installationen.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Genstart pc'en nu for at bruge alle headsettets funktioner i PLEXA.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Lyddriveren blev ikke ændret. Prøv igen.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Pc'en skal genstarte for at afslutte %1 af lyddriveren. Genstart den nu.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>ÅBN</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>AFSLUT</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Mindst én profil på din Vask XP Air har tildelte makroer.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Efter dagens opdatering virker disse makroer ikke længere, og du skal gøre noget.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>For at få dine makroer til at virke igen
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>skal du vælge din Vask XP Air øverst i Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>klikke på den lille pil ved den første profil nederst og eksportere den.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Gør det for alle 5 profiler.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Åbn derefter indstillingerne for din Vask XP Air, og nulstil enheden.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Tag musen ud, og tilslut den igen,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>direkte til pc'en uden USB-hub eller KVM-switch.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Nu kan du importere dine profiler igen på samme måde.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Vælg denne gang import, når du har klikket på pilen.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Gentag det for hver profil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Læs mere om import og eksport af profiler i vores vejledning:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>VIGTIGT</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Du kan også kontakte vores tekniske support:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Vis ikke denne meddelelse igen.</translation>
    </message>
</context>
</TS>
