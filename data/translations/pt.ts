<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration stand in texts/pt.txt. -->
<TS version="2.1" language="pt" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>As macros e as funções de controle precisam de acesso a %1. Peça a um administrador que copie 70-vexlor-plexa.rules para /etc/udev/rules.d e reinicie o computador.</translation>
    </message>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>Não é possível salvar suas configurações em %1 (%2). As alterações se perdem quando o PLEXA é encerrado.</translation>
    </message>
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
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Clique para instalar.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Há atualizações do Plexa!</translation>
    </message>
</context>
</TS>
