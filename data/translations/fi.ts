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
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Asetuksia ei voi tallentaa sijaintiin %1 (%2). Muutokset katoavat, jos niitä ei vieläkään voi tallentaa, kun PLEXA suljetaan.</translation>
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
        <source>Information</source>
        <translation>Tiedoksi</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Vexlor-kuulokkeiden toimintojen parantamiseksi
Plexa päivittää Vexlor-ääniajurin.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Laitteen %1 kaiutin on pois päältä. Ota se käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofoni</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Laitteen %1 mikrofoni on pois päältä. Ota se käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Kaiutin ja mikrofoni</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Laitteen %1 kaiutin ja mikrofoni ovat pois päältä. Ota ne käyttöön ääniasetuksissa, niin voit käyttää kaikkia kuulokkeiden toimintoja PLEXAssa.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>%1 h jäljellä</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Ei yhteyttä</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Asetukset</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Lopeta</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Työpöydälläsi ei ole ohjelmaa ääniasetuksille. Voit asentaa esimerkiksi pavucontrolin.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Latautuu</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Latautuu</translation>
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
        <translation>PERUUTA</translation>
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
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Ääniajurin päivitys</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>ASENNA</translation>
    </message>
    <message>
        <source>START</source>
        <translation>ALOITA</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Käynnistä uudelleen</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>ASENNETAAN</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>POISTETAAN</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Käynnistä tietokone uudelleen</translation>
    </message>
    <message>
        <source>install</source>
        <translation>asennus</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>poisto</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Jotta voit käyttää kaikkia kuulokkeiden ominaisuuksia PLEXAssa, asenna Brisvane-ääniajuri valitsemalla pyydettäessä KYLLÄ.
Varmista, että telakka on liitetty.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Jotta voit käyttää kaikkia kuulokkeiden ominaisuuksia PLEXAssa, Brisvane-ääniajuri on päivitettävä 4 vaiheessa:
1. Vanha ajuri poistetaan.
2. Tietokone käynnistetään uudelleen poiston viimeistelemiseksi.
3. Uusi ajuri asennetaan.
4. Tietokone käynnistetään uudelleen asennuksen viimeistelemiseksi.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Käynnistä tietokone nyt uudelleen, jotta voit käyttää kaikkia kuulokkeiden ominaisuuksia PLEXAssa.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Ääniajuria ei muutettu. Yritä uudelleen.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Ääniajurin %1 vaatii uudelleenkäynnistyksen. Käynnistä tietokone nyt uudelleen.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>AVAA</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>VALMIS</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Ainakin yhdessä Vask XP Air -hiiresi profiilissa on makroja.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Tämän päivityksen jälkeen nämä makrot eivät enää toimi, ja sinun on toimittava.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Jotta makrosi toimisivat taas,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>valitse Vask XP Air Plexan yläriviltä,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>napsauta alhaalla ensimmäisen profiilin pientä nuolta ja vie profiili.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Tee näin kaikille 5 profiilille.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Avaa sitten Vask XP Airin asetukset ja palauta laite oletuksiin.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Irrota hiiri ja liitä se uudelleen
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>suoraan tietokoneeseen ilman USB-keskitintä tai KVM-kytkintä.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Nyt voit tuoda profiilisi takaisin samalla tavalla.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Valitse tällä kertaa tuonti napsautettuasi nuolta.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Toista tämä jokaiselle profiilille.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Lisätietoja profiilien tuonnista ja viennistä on oppaassamme:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>TÄRKEÄÄ</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Voit myös ottaa yhteyttä tekniseen tukeemme:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Älä näytä tätä ilmoitusta uudelleen.</translation>
    </message>
</context>
</TS>
