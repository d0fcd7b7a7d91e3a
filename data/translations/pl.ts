<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Polish. The texts of the configuration lie in texts/pl.txt. -->
<TS version="2.1" language="pl" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Makra i funkcje gamepada wymagają dostępu do %1. Poproś administratora o skopiowanie 70-vexlor-plexa.rules do /etc/udev/rules.d, a potem uruchom ponownie komputer.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>Nie można zapisać ustawień w %1 (%2). Zmiany przepadną po zamknięciu PLEXA.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Ostrzeżenie</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Słuchawki</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Odłącz jedne ze słuchawek przed aktualizacją firmware’u.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Informacja</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Aby ulepszyć funkcje słuchawek Vexlor,
Plexa zaktualizuje sterownik audio Vexlor.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Układ klawiatury</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Jaki układ ma twoja klawiatura?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Głośnik</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>Głośnik %1 jest wyłączony. Włącz go w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>Mikrofon %1 jest wyłączony. Włącz go w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Głośnik i mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>Głośnik i mikrofon %1 są wyłączone. Włącz je w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>ANULUJ</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Czułość</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Kliknij, aby zainstalować aktualizację.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Dostępne są nowe aktualizacje Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Aktualizacja sterownika audio</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>ZAINSTALUJ</translation>
    </message>
    <message>
        <source>START</source>
        <translation>START</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Uruchom ponownie</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALOWANIE</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>USUWANIE</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Uruchom komputer ponownie</translation>
    </message>
    <message>
        <source>install</source>
        <translation>instalację</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>dezinstalację</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Aby korzystać ze wszystkich funkcji słuchawek w PLEXA, zainstaluj sterownik audio Brisvane, klikając TAK po wyświetleniu pytania.
Upewnij się, że stacja jest podłączona.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Aby korzystać ze wszystkich funkcji słuchawek w PLEXA, trzeba zaktualizować sterownik audio Brisvane w 4 krokach:
1. Stary sterownik zostanie usunięty.
2. Komputer uruchomi się ponownie, aby zakończyć usuwanie.
3. Nowy sterownik zostanie zainstalowany.
4. Komputer uruchomi się ponownie, aby zakończyć instalację.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Aby korzystać ze wszystkich funkcji słuchawek w PLEXA, uruchom teraz komputer ponownie.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Sterownik audio nie został zmieniony. Spróbuj ponownie.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Aby zakończyć %1 sterownika audio, uruchom teraz komputer ponownie.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>OTWÓRZ</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>ZAKOŃCZ</translation>
    </message>
</context>
</TS>
