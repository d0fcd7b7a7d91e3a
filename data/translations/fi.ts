<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Finnish. The texts of the configuration lie in texts/fi.txt. -->
<TS version="2.1" language="fi" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Makrot ja peliohjaintoiminnot tarvitsevat käyttöoikeuden kohteeseen %1. Pyydä ylläpitäjää kopioimaan 70-vexlor-plexa.rules kansioon /etc/udev/rules.d ja käynnistä sitten tietokone uudelleen.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>Asetuksia ei voi tallentaa sijaintiin %1 (%2). Muutokset katoavat, kun PLEXA suljetaan.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Varoitus</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Kuulokkeet</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Irrota yhdet kuulokkeet ennen laiteohjelmiston päivitystä.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Näppäimistön asettelu</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Mikä asettelu näppäimistössäsi on?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Kaiutin</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>Laitteen %1 kaiutin on pois päältä. Ota se käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofoni</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>Laitteen %1 mikrofoni on pois päältä. Ota se käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Kaiutin ja mikrofoni</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>Laitteen %1 kaiutin ja mikrofoni ovat pois päältä. Ota ne käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>PERUUTA</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Herkkyys</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Asenna päivitys napsauttamalla.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Uusia Plexa-päivityksiä on saatavilla!</translation>
    </message>
</context>
</TS>
