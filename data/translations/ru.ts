<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Russian. The texts of the configuration lie in texts/ru.txt. -->
<TS version="2.1" language="ru" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Для макросов и функций геймпада нужен доступ к %1. Попросите администратора скопировать 70-vexlor-plexa.rules в /etc/udev/rules.d, затем перезагрузите компьютер.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Не удаётся сохранить настройки в %1 (%2). Изменения будут потеряны, если их не удастся сохранить и при выходе из PLEXA.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Внимание</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Гарнитура</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Отключите одну из гарнитур перед обновлением прошивки.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Информация</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Чтобы улучшить работу гарнитуры Vexlor,
Plexa обновит аудиодрайвер Vexlor.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Раскладка клавиатуры</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Какая раскладка у вашей клавиатуры?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Динамик</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Динамик %1 выключен. Включите его в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Микрофон</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Микрофон %1 выключен. Включите его в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Динамик и микрофон</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Динамик и микрофон %1 выключены. Включите их в настройках звука, чтобы пользоваться всеми функциями гарнитуры в PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Осталось %1 ч</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Отключено</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Настройка</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Выход</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>На вашем рабочем столе нет программы для настроек звука. Можно установить, например, pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Зарядка</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Зарядка</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>OK</source>
        <translation>ОК</translation>
    </message>
    <message>
        <source>CANCEL</source>
        <translation>ОТМЕНА</translation>
    </message>
</context>
<context>
    <name>CMessage_Box</name>
    <message>
        <source>OK</source>
        <translation>ОК</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>Чувствительность</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Щёлкните, чтобы установить обновление.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Доступны обновления Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Обновление аудиодрайвера</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>УСТАНОВИТЬ</translation>
    </message>
    <message>
        <source>START</source>
        <translation>НАЧАТЬ</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Перезагрузить</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>УСТАНОВКА</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>УДАЛЕНИЕ</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Перезагрузите ПК</translation>
    </message>
    <message>
        <source>install</source>
        <translation>установку</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>удаление</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Чтобы использовать все функции гарнитуры в PLEXA, установите аудиодрайвер Brisvane, нажав ДА при запросе.
Убедитесь, что док-станция подключена.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Чтобы использовать все функции гарнитуры в PLEXA, нужно обновить аудиодрайвер Brisvane за 4 шага:
1. Старый драйвер будет удалён.
2. ПК перезагрузится, чтобы завершить удаление.
3. Будет установлен новый драйвер.
4. ПК перезагрузится, чтобы завершить установку.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Чтобы использовать все функции гарнитуры в PLEXA, перезагрузите ПК.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Аудиодрайвер не изменён. Повторите попытку.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Чтобы завершить %1 аудиодрайвера, перезагрузите ПК.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>ОТКРЫТЬ</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>ГОТОВО</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Как минимум в одном профиле вашей Vask XP Air назначены макросы.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>После сегодняшнего обновления эти макросы перестанут работать, требуется ваше участие.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Чтобы макросы снова заработали,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>выберите Vask XP Air в верхнем ряду Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>нажмите внизу стрелку у первого профиля и экспортируйте его.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Сделайте это для всех 5 профилей.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Затем откройте настройки Vask XP Air и сбросьте устройство.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Отключите мышь и подключите её снова,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>напрямую к ПК, без USB-концентратора и KVM-переключателя.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Теперь профили можно импортировать тем же способом.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>На этот раз после нажатия стрелки выберите импорт.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Повторите это для каждого профиля.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Подробнее об импорте и экспорте профилей — в нашем руководстве:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>ВАЖНО</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Также можно обратиться в нашу техническую поддержку:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Больше не показывать это сообщение.</translation>
    </message>
</context>
</TS>
