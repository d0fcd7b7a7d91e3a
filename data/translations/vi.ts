<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Vietnamese. The texts of the configuration program are in texts/vi.txt. -->
<TS version="2.1" language="vi" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>Không thể lưu cài đặt vào %1 (%2). Các thay đổi sẽ mất nếu vẫn không thể lưu khi thoát PLEXA.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>Macro và chức năng tay cầm cần quyền dùng %1. Hãy nhờ quản trị viên sao chép 70-vexlor-plexa.rules vào /etc/udev/rules.d, rồi khởi động lại máy tính.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>Cảnh báo</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>Thông tin tai nghe</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>Vui lòng rút một tai nghe ra trước khi cập nhật firmware.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>Thông tin</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Để cải thiện các tính năng của tai nghe Vexlor,
Plexa sẽ cập nhật driver âm thanh Vexlor.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>Bố cục bàn phím</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>Vui lòng chọn bố cục ngôn ngữ của bàn phím</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>Kiểm tra loa</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>Loa của %1 đang tắt. Để dùng mọi chức năng của tai nghe trong PLEXA, vui lòng bật loa trong cài đặt âm thanh.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>Kiểm tra micrô</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>Micrô của %1 đang tắt. Để dùng mọi chức năng của tai nghe trong PLEXA, vui lòng bật micrô trong cài đặt âm thanh.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>Kiểm tra thiết bị</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>Loa và micrô của %1 đang tắt. Để dùng mọi chức năng của tai nghe trong PLEXA, vui lòng bật cả hai trong cài đặt âm thanh.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>Còn %1 giờ</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>Mất kết nối</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>Cài đặt</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>Thoát</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>Màn hình nền của bạn không có chương trình cài đặt âm thanh. Bạn có thể cài chẳng hạn pavucontrol.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>Đang sạc</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>Đang sạc</translation>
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
        <translation>HỦY</translation>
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
        <translation>Độ nhạy</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>Nhấp để cài bản cập nhật.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>Có bản cập nhật Plexa mới!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>Cập nhật driver âm thanh</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>CÀI ĐẶT</translation>
    </message>
    <message>
        <source>START</source>
        <translation>BẮT ĐẦU</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>Khởi động lại</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>ĐANG CÀI ĐẶT</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>ĐANG GỠ</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>Hãy khởi động lại máy</translation>
    </message>
    <message>
        <source>install</source>
        <translation>cài đặt</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>gỡ cài đặt</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>Để dùng mọi tính năng của tai nghe trong PLEXA, hãy cài driver âm thanh Brisvane bằng cách nhấp CÓ khi được hỏi.
Hãy chắc chắn đế sạc đã được kết nối.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>Để dùng mọi tính năng của tai nghe trong PLEXA, cần cập nhật driver âm thanh Brisvane qua 4 bước:
1. Gỡ driver cũ.
2. Khởi động lại máy để hoàn tất việc gỡ.
3. Cài driver mới.
4. Khởi động lại máy để hoàn tất cài đặt.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>Để dùng mọi tính năng của tai nghe trong PLEXA, hãy khởi động lại máy ngay.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>Driver âm thanh chưa được thay đổi. Vui lòng thử lại.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>Cần khởi động lại máy để hoàn tất việc %1 driver âm thanh. Hãy khởi động lại ngay.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>MỞ</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>HOÀN TẤT</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Ít nhất một hồ sơ của Vask XP Air đã được gán macro.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>Sau bản cập nhật hôm nay, các macro này không còn hoạt động và bạn cần xử lý.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>Để macro hoạt động trở lại,
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>hãy chọn Vask XP Air ở hàng trên cùng của Plexa,
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>nhấp mũi tên nhỏ cạnh hồ sơ đầu tiên ở hàng dưới và xuất hồ sơ.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>Hãy làm vậy với cả 5 hồ sơ.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>Sau đó mở cài đặt của Vask XP Air và đặt lại thiết bị.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>Rút chuột ra rồi cắm lại,
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>cắm trực tiếp vào máy, không qua hub USB hay bộ chuyển KVM.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>Giờ bạn có thể nhập lại các hồ sơ theo cách tương tự.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>Lần này hãy chọn nhập sau khi nhấp mũi tên.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>Lặp lại với từng hồ sơ.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>Xem thêm về nhập và xuất hồ sơ trong hướng dẫn của chúng tôi:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>QUAN TRỌNG</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>Hoặc liên hệ bộ phận hỗ trợ kỹ thuật của chúng tôi:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>Không hiển thị lại thông báo này.</translation>
    </message>
</context>
</TS>
