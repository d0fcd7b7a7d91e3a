<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says in Italian. The texts of the configuration program are those in texts/it.txt. -->
<TS version="2.1" language="it" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Impossibile salvare le impostazioni in %1 (%2). Le modifiche andranno perse se alla chiusura di PLEXA non sarà ancora possibile salvarle.</translation>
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
        <source>Information</source>
        <translation>Informazione</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Per migliorare le funzioni delle cuffie Vexlor,
Plexa aggiornerà il driver audio Vexlor.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>L'altoparlante di %1 è disattivato. Attivalo nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Microfono</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Il microfono di %1 è disattivato. Attivalo nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Altoparlante e microfono</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>L'altoparlante e il microfono di %1 sono disattivati. Attivali nelle impostazioni audio per usare tutte le funzioni delle cuffie in PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Ancora %1 h</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Disconnesso</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Configurazione</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Esci</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Il tuo desktop non ha un programma per le impostazioni audio. Puoi installare pavucontrol, per esempio.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>In carica</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>In carica</translation>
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
        <translation>ANNULLA</translation>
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
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Aggiornamento del driver audio</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALLA</translation>
    </message>
    <message>
        <source>START</source>
        <translation>AVVIA</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Riavvia il PC</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALLAZIONE</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>DISINSTALLAZIONE</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Riavvia il PC</translation>
    </message>
    <message>
        <source>install</source>
        <translation>l'installazione</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>la disinstallazione</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Per usare tutte le funzioni delle cuffie in PLEXA, installa il driver audio Brisvane facendo clic su SÌ quando richiesto.
Assicurati che la base sia collegata.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Per usare tutte le funzioni delle cuffie in PLEXA, il driver audio Brisvane va aggiornato in 4 passaggi:
1. Il vecchio driver viene disinstallato.
2. Il PC si riavvia per completare la rimozione.
3. Il nuovo driver viene installato.
4. Il PC si riavvia per completare l'installazione.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Per usare tutte le funzioni delle cuffie in PLEXA, riavvia ora il PC.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Il driver audio non è stato modificato. Riprova.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Il PC deve essere riavviato per completare %1 del driver audio. Riavvialo ora.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>APRI</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>FINE</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Almeno un profilo del tuo Vask XP Air ha macro assegnate.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Con l'aggiornamento di oggi queste macro non funzionano più ed è necessario intervenire.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Per far funzionare di nuovo le macro,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>seleziona il tuo Vask XP Air nella riga superiore di Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>fai clic in basso sulla freccia del primo profilo ed esportalo.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Fallo per tutti e 5 i profili.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Poi apri le impostazioni del Vask XP Air e ripristina il dispositivo.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Scollega il mouse e ricollegalo,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>direttamente al PC, senza hub USB né switch KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Ora puoi reimportare i profili allo stesso modo.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Questa volta, dopo il clic sulla freccia, scegli l'importazione.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Ripeti l'operazione per ogni profilo.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Per saperne di più su importazione ed esportazione, consulta la nostra guida:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>IMPORTANTE</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Oppure contatta la nostra assistenza tecnica:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Non mostrare più questo avviso.</translation>
    </message>
</context>
</TS>
