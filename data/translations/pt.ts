<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration stand in texts/pt.txt. -->
<TS version="2.1" language="pt" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Warning</source>
        <translation>Atenção</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Headset</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Desconecte um dos headsets antes de atualizar o firmware.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Layout do teclado</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Qual é o layout do seu teclado?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Alto-falante</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>O alto-falante de %1 está desativado. Ative-o nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Microfone</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>O microfone de %1 está desativado. Ative-o nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Alto-falante e microfone</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>O alto-falante e o microfone de %1 estão desativados. Ative-os nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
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
        <translation>Sensibilidade</translation>
    </message>
</context>
</TS>
