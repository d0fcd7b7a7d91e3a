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
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Nie można zapisać ustawień w %1 (%2). Zmiany przepadną, jeśli przy zamykaniu PLEXA nadal nie będzie można ich zapisać.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Głośnik %1 jest wyłączony. Włącz go w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Mikrofon %1 jest wyłączony. Włącz go w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Głośnik i mikrofon</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Głośnik i mikrofon %1 są wyłączone. Włącz je w ustawieniach dźwięku, aby korzystać ze wszystkich funkcji słuchawek w PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Zostało %1 godz.</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Rozłączono</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Konfiguracja</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Zakończ</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Twój pulpit nie ma programu do ustawień dźwięku. Możesz zainstalować na przykład pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Ładowanie</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Ładowanie</translation>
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
        <translation>ANULUJ</translation>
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
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Co najmniej jeden profil twojej myszy Vask XP Air ma przypisane makra.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Po dzisiejszej aktualizacji te makra nie będą działać, dopóki nie wykonasz poniższych kroków.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Aby makra znów działały,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>wybierz Vask XP Air w górnym wierszu Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>kliknij na dole strzałkę przy pierwszym profilu i wyeksportuj go.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Zrób to dla wszystkich 5 profili.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Następnie otwórz ustawienia Vask XP Air i zresetuj urządzenie.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Odłącz mysz i podłącz ją ponownie,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>bezpośrednio do komputera, bez koncentratora USB ani przełącznika KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Teraz możesz w ten sam sposób zaimportować profile.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Tym razem po kliknięciu strzałki wybierz import.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Powtórz to dla każdego profilu.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Więcej o imporcie i eksporcie profili znajdziesz w naszym poradniku:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>WAŻNE</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Możesz też skontaktować się z naszą pomocą techniczną:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Nie pokazuj więcej tego komunikatu.</translation>
    </message>
</context>
</TS>
