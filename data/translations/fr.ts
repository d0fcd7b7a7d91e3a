<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor itself says. The texts of the configuration stand in texts/fr.txt. -->
<TS version="2.1" language="fr" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Impossible d’enregistrer vos paramètres dans %1 (%2). Les modifications seront perdues si elles ne peuvent toujours pas être enregistrées à la fermeture de PLEXA.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Les macros et les fonctions de manette ont besoin d’accéder à %1. Demandez à un administrateur de copier 70-vexlor-plexa.rules dans /etc/udev/rules.d, puis redémarrez l’ordinateur.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Attention</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Casque</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Débranchez l’un des casques avant la mise à jour du firmware.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Information</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Pour améliorer les fonctions du casque Vexlor,
Plexa va mettre à jour le pilote audio Vexlor.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Disposition du clavier</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Quelle est la disposition de votre clavier ?</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Haut-parleur</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Le haut-parleur de %1 est désactivé. Activez-le dans les paramètres du son pour utiliser toutes les fonctions du casque dans PLEXA.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Microphone</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Le microphone de %1 est désactivé. Activez-le dans les paramètres du son pour utiliser toutes les fonctions du casque dans PLEXA.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Haut-parleur et microphone</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Le haut-parleur et le microphone de %1 sont désactivés. Activez-les dans les paramètres du son pour utiliser toutes les fonctions du casque dans PLEXA.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Encore %1 h</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Déconnecté</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Configuration</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Quitter</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Votre bureau n’a pas de programme pour les réglages du son. Vous pouvez par exemple installer pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>En charge</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>En charge</translation>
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
        <translation>ANNULER</translation>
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
        <translation>Sensibilité</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Cliquez pour les installer.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Des mises à jour de Plexa sont disponibles !</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Mise à jour du pilote audio</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>INSTALLER</translation>
    </message>
    <message>
        <source>START</source>
        <translation>DÉMARRER</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Redémarrer</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>INSTALLATION</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>DÉSINSTALLATION</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Redémarrez le PC</translation>
    </message>
    <message>
        <source>install</source>
        <translation>l’installation</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>la désinstallation</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Pour utiliser toutes les fonctions du casque dans PLEXA, installez le pilote audio Brisvane en cliquant sur OUI à l’invite.
Vérifiez que la station est connectée.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Pour utiliser toutes les fonctions du casque dans PLEXA, le pilote audio Brisvane installé doit être mis à jour, en 4 étapes :
1. L’ancien pilote est désinstallé.
2. Le PC redémarre pour terminer la suppression.
3. Le nouveau pilote est installé.
4. Le PC redémarre pour terminer l’installation.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Pour utiliser toutes les fonctions du casque dans PLEXA, redémarrez le PC maintenant.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Le pilote audio n’a pas été modifié. Veuillez réessayer.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Le PC doit redémarrer pour terminer %1 du pilote audio. Redémarrez-le maintenant.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>OUVRIR</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>TERMINER</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Au moins un profil de votre Vask XP Air contient des macros.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Avec la mise à jour d’aujourd’hui, ces macros ne fonctionnent plus et vous devez intervenir.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Pour que vos macros fonctionnent à nouveau,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>sélectionnez votre Vask XP Air en haut de Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>cliquez en bas sur la petite flèche du premier profil et exportez-le.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Faites-le pour les 5 profils.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Ouvrez ensuite les réglages de votre Vask XP Air et réinitialisez l’appareil.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Débranchez la souris puis rebranchez-la,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>directement sur le PC, sans hub USB ni commutateur KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Vous pouvez alors réimporter vos profils de la même façon.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Cette fois, choisissez l’importation après avoir cliqué sur la flèche.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Répétez l’opération pour chaque profil.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Pour en savoir plus sur l’import et l’export des profils, consultez notre guide :
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>IMPORTANT</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Vous pouvez aussi contacter notre assistance technique :</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Ne plus afficher ce message.</translation>
    </message>
</context>
</TS>
