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
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Não é possível salvar suas configurações em %1 (%2). As alterações se perdem se ainda não puderem ser salvas quando o PLEXA for encerrado.</translation>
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
        <source>Information</source>
        <translation>Informação</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Para melhorar as funções do headset Vexlor,
o Plexa vai atualizar o driver de áudio Vexlor.</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>O alto-falante de %1 está desativado. Ative-o nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Microfone</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>O microfone de %1 está desativado. Ative-o nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Alto-falante e microfone</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>O alto-falante e o microfone de %1 estão desativados. Ative-os nas configurações de som para usar todas as funções do headset no PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Restam %1 h</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Desconectado</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Configuração</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Sair</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Sua área de trabalho não tem um programa para as configurações de som. Você pode instalar o pavucontrol, por exemplo.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Carregando</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Carregando</translation>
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
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Atualização do driver de áudio</translation>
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
        <translation>Reiniciar o PC</translation>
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
        <translation>Reinicie o PC</translation>
    </message>
    <message>
        <source>install</source>
        <translation>instalação</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>desinstalação</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Para usar todos os recursos do headset no PLEXA, instale o driver de áudio Brisvane clicando em SIM quando solicitado.
Verifique se a base está conectada.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Para usar todos os recursos do headset no PLEXA, é preciso atualizar o driver de áudio Brisvane em 4 etapas:
1. O driver antigo é desinstalado.
2. O PC reinicia para concluir a remoção.
3. O novo driver é instalado.
4. O PC reinicia para concluir a instalação.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Para usar todos os recursos do headset no PLEXA, reinicie o PC agora.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>O driver de áudio não foi alterado. Tente novamente.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>O PC precisa reiniciar para concluir a %1 do driver de áudio. Reinicie-o agora.</translation>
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
        <translation>CONCLUIR</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Pelo menos um perfil do seu Vask XP Air tem macros atribuídas.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Com a atualização de hoje, essas macros deixam de funcionar e você precisa agir.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Para que suas macros voltem a funcionar,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>selecione seu Vask XP Air na linha superior do Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>clique embaixo na seta do primeiro perfil e exporte-o.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Faça isso com os 5 perfis.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Depois, abra as configurações do Vask XP Air e redefina o dispositivo.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Desconecte o mouse e conecte-o novamente,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>diretamente no PC, sem hub USB nem switch KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Agora você pode reimportar seus perfis da mesma forma.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Desta vez, escolha importar depois de clicar na seta.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Repita o processo para cada perfil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Saiba mais sobre importar e exportar perfis em nosso guia:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>IMPORTANTE</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Ou fale com o nosso suporte técnico:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Não mostrar este aviso novamente.</translation>
    </message>
</context>
</TS>
