<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Thai. The texts of the configuration program are in texts/th.txt. -->
<TS version="2.1" language="th" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost when PLEXA ends.</source>
        <translation>บันทึกการตั้งค่าใน %1 ไม่ได้ (%2) การเปลี่ยนแปลงจะหายไปเมื่อปิด PLEXA</translation>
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
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker via Windows control panel.</source>
        <translation>ลำโพงของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดลำโพงในการตั้งค่าเสียง</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>ตรวจหาไมโครโฟน</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone via Windows control panel.</source>
        <translation>ไมโครโฟนของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดไมโครโฟนในการตั้งค่าเสียง</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>ตรวจหาอุปกรณ์</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone via Windows control panel.</source>
        <translation>ลำโพงและไมโครโฟนของ %1 ปิดอยู่ หากต้องการใช้ฟังก์ชันทั้งหมดของหูฟังใน PLEXA โปรดเปิดทั้งสองอย่างในการตั้งค่าเสียง</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>CANCEL</source>
        <translation>ยกเลิก</translation>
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
</TS>
