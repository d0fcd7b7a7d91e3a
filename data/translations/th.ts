<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Thai. The texts of the configuration program are in texts/th.txt. -->
<TS version="2.1" language="th" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>บันทึกการตั้งค่าใน %1 ไม่ได้ (%2) การเปลี่ยนแปลงจะหายไปหากยังบันทึกไม่ได้เมื่อปิด PLEXA</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>มาโครและฟังก์ชันเกมแพดต้องมีสิทธิ์ใช้ %1 ให้ผู้ดูแลระบบคัดลอก 70-vexlor-plexa.rules ไปที่ /etc/udev/rules.d แล้วรีสตาร์ตคอมพิวเตอร์</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>คำเตือน</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>ข้อมูลหูฟัง</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>โปรดถอดหูฟังออกหนึ่งชุดก่อนอัปเดตเฟิร์มแวร์</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>ข้อมูล</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>เพื่อปรับปรุงการทำงานของหูฟัง Vexlor
Plexa จะอัปเดตไดรเวอร์เสียงของ Vexlor</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>เลย์เอาต์คีย์บอร์ด</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>โปรดเลือกเลย์เอาต์ภาษาของคีย์บอร์ด</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>ตรวจหาลำโพง</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>ลำโพงของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดลำโพงในการตั้งค่าเสียง</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>ตรวจหาไมโครโฟน</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>ไมโครโฟนของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดไมโครโฟนในการตั้งค่าเสียง</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>ตรวจหาอุปกรณ์</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>ลำโพงและไมโครโฟนของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดทั้งสองอย่างในการตั้งค่าเสียง</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>เหลือ %1 ชั่วโมง</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>ไม่ได้เชื่อมต่อ</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>การตั้งค่า</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>ออก</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>เดสก์ท็อปของคุณไม่มีโปรแกรมสำหรับตั้งค่าเสียง คุณติดตั้งได้ เช่น pavucontrol</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>กำลังชาร์จ</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>กำลังชาร์จ</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>OK</source>
        <translation>ตกลง</translation>
    </message>
    <message>
        <source>CANCEL</source>
        <translation>ยกเลิก</translation>
    </message>
</context>
<context>
    <name>CMessage_Box</name>
    <message>
        <source>OK</source>
        <translation>ตกลง</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>ความไว</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>คลิกเพื่อติดตั้งอัปเดต</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>มีอัปเดตใหม่ของ Plexa!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>การอัปเดตไดรเวอร์เสียง</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>ติดตั้ง</translation>
    </message>
    <message>
        <source>START</source>
        <translation>เริ่ม</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>รีสตาร์ทพีซี</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>กำลังติดตั้ง</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>กำลังถอนการติดตั้ง</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>โปรดรีสตาร์ทพีซี</translation>
    </message>
    <message>
        <source>install</source>
        <translation>การติดตั้ง</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>การถอนการติดตั้ง</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>หากต้องการใช้ฟีเจอร์ทั้งหมดของชุดหูฟังใน PLEXA โปรดติดตั้งไดรเวอร์เสียง Brisvane โดยคลิก ใช่ เมื่อมีข้อความถาม
โปรดตรวจสอบว่าเชื่อมต่อแท่นชาร์จแล้ว</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>หากต้องการใช้ฟีเจอร์ทั้งหมดของชุดหูฟังใน PLEXA ต้องอัปเดตไดรเวอร์เสียง Brisvane ใน 4 ขั้นตอน:
1. ถอนการติดตั้งไดรเวอร์เดิม
2. รีสตาร์ทพีซีเพื่อให้การถอนเสร็จสิ้น
3. ติดตั้งไดรเวอร์ใหม่
4. รีสตาร์ทพีซีเพื่อให้การติดตั้งเสร็จสิ้น</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>หากต้องการใช้ฟีเจอร์ทั้งหมดของชุดหูฟังใน PLEXA โปรดรีสตาร์ทพีซีเดี๋ยวนี้</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>ไดรเวอร์เสียงไม่มีการเปลี่ยนแปลง โปรดลองอีกครั้ง</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>ต้องรีสตาร์ทพีซีเพื่อให้%1ไดรเวอร์เสียงเสร็จสิ้น โปรดรีสตาร์ทเดี๋ยวนี้</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>เปิด</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>เสร็จสิ้น</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>มีโปรไฟล์ของ Vask XP Air อย่างน้อยหนึ่งโปรไฟล์ที่กำหนดมาโครไว้
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>การอัปเดตวันนี้ทำให้มาโครเหล่านี้ใช้ไม่ได้ และคุณต้องดำเนินการ
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>เพื่อให้มาโครกลับมาทำงานได้
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>ให้เลือก Vask XP Air ที่แถวบนของ Plexa
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>คลิกลูกศรเล็กข้างโปรไฟล์แรกที่แถวล่าง แล้วส่งออกโปรไฟล์
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>ทำเช่นนี้กับทั้ง 5 โปรไฟล์
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>จากนั้นเปิดการตั้งค่าของ Vask XP Air แล้วรีเซ็ตอุปกรณ์
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>ถอดเมาส์ออกแล้วเสียบใหม่
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>โดยเสียบเข้าพีซีโดยตรง ไม่ผ่านฮับ USB หรือสวิตช์ KVM
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>ตอนนี้คุณนำเข้าโปรไฟล์กลับมาได้ด้วยวิธีเดียวกัน
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>ครั้งนี้ให้เลือกนำเข้าหลังจากคลิกลูกศร
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>ทำซ้ำกับทุกโปรไฟล์
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>ดูรายละเอียดการนำเข้าและส่งออกโปรไฟล์ได้ในคู่มือของเรา:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>สำคัญ</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>หรือติดต่อฝ่ายสนับสนุนด้านเทคนิคของเรา:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>ไม่ต้องแสดงข้อความนี้อีก</translation>
    </message>
</context>
</TS>
