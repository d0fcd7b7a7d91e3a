<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration stand in texts/es.txt. -->
<TS version="2.1" language="es" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>No se pueden guardar tus ajustes en %1 (%2). Los cambios se perderán si siguen sin poder guardarse al cerrar PLEXA.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Las macros y las funciones de mando necesitan acceso a %1. Pide a un administrador que copie 70-vexlor-plexa.rules en /etc/udev/rules.d y reinicia el ordenador.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Atención</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Auriculares</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Desconecta uno de los auriculares antes de actualizar el firmware.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Información</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Para mejorar las funciones de los auriculares Vexlor,
Plexa actualizará el controlador de audio de Vexlor.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Distribución del teclado</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>¿Qué distribución tiene tu teclado?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Altavoz</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>El altavoz de %1 está desactivado. Actívalo en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Micrófono</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>El micrófono de %1 está desactivado. Actívalo en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Altavoz y micrófono</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>El altavoz y el micrófono de %1 están desactivados. Actívalos en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Quedan %1 h</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Desconectado</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Configuración</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Salir</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Tu escritorio no tiene ningún programa para los ajustes de sonido. Puedes instalar pavucontrol, por ejemplo.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Cargando</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Cargando</translation>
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
        <translation>CANCELAR</translation>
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
        <translation>Sensibilidad</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Haz clic para instalarlas.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>¡Hay actualizaciones de Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Actualización del controlador de audio</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALAR</translation>
    </message>
    <message>
        <source>START</source>
        <translation>INICIAR</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Reiniciar</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALANDO</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>DESINSTALANDO</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Reinicia el PC</translation>
    </message>
    <message>
        <source>install</source>
        <translation>instalación</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>desinstalación</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Para usar todas las funciones de los auriculares en PLEXA, instala el controlador de audio de Brisvane haciendo clic en SÍ cuando se te pida.
Asegúrate de que la base está conectada.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Para usar todas las funciones de los auriculares en PLEXA, hay que actualizar el controlador de audio de Brisvane en 4 pasos:
1. Se desinstala el controlador antiguo.
2. El PC se reinicia para terminar de quitarlo.
3. Se instala el controlador nuevo.
4. El PC se reinicia para terminar la instalación.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Para usar todas las funciones de los auriculares en PLEXA, reinicia el PC ahora.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>El controlador de audio no se ha cambiado. Inténtalo de nuevo.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>El PC debe reiniciarse para terminar la %1 del controlador de audio. Reinícialo ahora.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>ABRIR</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>FINALIZAR</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Al menos un perfil de tu Vask XP Air tiene macros asignadas.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Con la actualización de hoy, esas macros dejan de funcionar y debes intervenir.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Para que tus macros vuelvan a funcionar,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>selecciona tu Vask XP Air en la fila superior de Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>haz clic abajo en la flecha del primer perfil y expórtalo.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Hazlo con los 5 perfiles.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Después, abre los ajustes de tu Vask XP Air y restablece el dispositivo.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Desconecta el ratón y vuelve a conectarlo,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>directamente al PC, sin concentrador USB ni conmutador KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Ahora puedes volver a importar tus perfiles del mismo modo.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Esta vez, elige importar tras hacer clic en la flecha.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Repítelo con cada perfil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Encontrarás más información sobre importar y exportar perfiles en nuestra guía:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>IMPORTANTE</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>También puedes contactar con nuestra asistencia técnica:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>No volver a mostrar este aviso.</translation>
    </message>
</context>
</TS>
