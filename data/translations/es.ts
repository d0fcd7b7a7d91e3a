<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration stand in texts/es.txt. -->
<TS version="2.1" language="es" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>No se pueden guardar tus ajustes en %1 (%2). Los cambios se perderán al cerrar PLEXA.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>El altavoz de %1 está desactivado. Actívalo en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Micrófono</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>El micrófono de %1 está desactivado. Actívalo en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Altavoz y micrófono</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>El altavoz y el micrófono de %1 están desactivados. Actívalos en los ajustes de sonido para usar todas las funciones de los auriculares en PLEXA.</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>CANCELAR</translation>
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
</TS>
