<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<!-- What the monitor says itself, in Korean. The texts of the configuration program are in texts/ko.txt. -->
<TS version="2.1" language="ko" sourcelanguage="en">
<context>
    <name>monitor_kernel_c</name>
    <message>
        <source>Your settings cannot be saved in %1 (%2). Changes are lost if they still cannot be saved when PLEXA ends.</source>
        <translation>설정을 %1에 저장할 수 없습니다(%2). PLEXA를 종료할 때도 저장할 수 없으면 변경 사항이 사라집니다.</translation>
    </message>
    <message>
        <source>Macros and gamepad functions need the right to use %1. Have an administrator copy 70-vexlor-plexa.rules to /etc/udev/rules.d, then restart the computer.</source>
        <translation>매크로와 게임패드 기능에는 %1 사용 권한이 필요합니다. 관리자에게 70-vexlor-plexa.rules를 /etc/udev/rules.d에 복사하도록 요청한 후 컴퓨터를 다시 시작하세요.</translation>
    </message>
    <message>
        <source>Warning</source>
        <translation>경고</translation>
    </message>
    <message>
        <source>Headset information</source>
        <translation>헤드셋 정보</translation>
    </message>
    <message>
        <source>Please unplug one headset device before firmware update.</source>
        <translation>펌웨어를 업데이트하기 전에 헤드셋 하나를 분리하세요.</translation>
    </message>
    <message>
        <source>Information</source>
        <translation>정보</translation>
    </message>
    <message>
        <source>In order to improve Vexlor headset features,
Plexa will update Vexlor audio driver.</source>
        <translation>Vexlor 헤드셋 기능을 개선하기 위해
Plexa가 Vexlor 오디오 드라이버를 업데이트합니다.</translation>
    </message>
    <message>
        <source>Language Confirm</source>
        <translation>키보드 레이아웃</translation>
    </message>
    <message>
        <source>Please choose you language layout</source>
        <translation>키보드의 언어 레이아웃을 선택하세요.</translation>
    </message>
    <message>
        <source>Speaker Detection</source>
        <translation>스피커 감지</translation>
    </message>
    <message>
        <source>We detected %1's speaker is disabled, in order to use all of the headset features in PLEXA, please enable speaker in the sound settings.</source>
        <translation>%1의 스피커가 꺼져 있습니다. PLEXA에서 헤드셋의 모든 기능을 사용하려면 소리 설정에서 스피커를 켜세요.</translation>
    </message>
    <message>
        <source>Microphone Detection</source>
        <translation>마이크 감지</translation>
    </message>
    <message>
        <source>We detected %1's microphone is disabled, in order to use all of the headset features in PLEXA, please enable microphone in the sound settings.</source>
        <translation>%1의 마이크가 꺼져 있습니다. PLEXA에서 헤드셋의 모든 기능을 사용하려면 소리 설정에서 마이크를 켜세요.</translation>
    </message>
    <message>
        <source>Device Detection</source>
        <translation>장치 감지</translation>
    </message>
    <message>
        <source>We detected %1's speaker and microphone are disabled, in order to use all of the headset features in PLEXA, please enable speaker and microphone in the sound settings.</source>
        <translation>%1의 스피커와 마이크가 꺼져 있습니다. PLEXA에서 헤드셋의 모든 기능을 사용하려면 소리 설정에서 스피커와 마이크를 켜세요.</translation>
    </message>
    <message>
        <source>%1 Hour left</source>
        <translation>%1시간 남음</translation>
    </message>
    <message>
        <source>Disconnect</source>
        <translation>연결 끊김</translation>
    </message>
    <message>
        <source>Configuration</source>
        <translation>설정</translation>
    </message>
    <message>
        <source>Exit</source>
        <translation>종료</translation>
    </message>
    <message>
        <source>Your desktop has no program for the sound settings. You can install pavucontrol, for example.</source>
        <translation>데스크톱에 소리 설정 프로그램이 없습니다. 예를 들어 pavucontrol을 설치할 수 있습니다.</translation>
    </message>
    <message>
        <source>Charging</source>
        <translation>충전 중</translation>
    </message>
    <message>
        <source>Battery Charging</source>
        <translation>충전 중</translation>
    </message>
</context>
<context>
    <name>popup_frame</name>
    <message>
        <source>OK</source>
        <translation>확인</translation>
    </message>
    <message>
        <source>CANCEL</source>
        <translation>취소</translation>
    </message>
</context>
<context>
    <name>CMessage_Box</name>
    <message>
        <source>OK</source>
        <translation>확인</translation>
    </message>
</context>
<context>
    <name>orlo_device_c</name>
    <message>
        <source>Sensitivity</source>
        <translation>감도</translation>
    </message>
</context>
<context>
    <name>update_notify_fm_c</name>
    <message>
        <source>Click for install the update.</source>
        <translation>클릭하여 업데이트를 설치하세요.</translation>
    </message>
    <message>
        <source>New Plexa Updates are available!</source>
        <translation>새 Plexa 업데이트가 있습니다!</translation>
    </message>
</context>
<context>
    <name>waves_driver_fm_c</name>
    <message>
        <source>Audio Driver Update Process</source>
        <translation>오디오 드라이버 업데이트</translation>
    </message>
    <message>
        <source>INSTALL</source>
        <translation>설치</translation>
    </message>
    <message>
        <source>START</source>
        <translation>시작</translation>
    </message>
    <message>
        <source>Reboot PC</source>
        <translation>PC 재부팅</translation>
    </message>
    <message>
        <source>INSTALLING</source>
        <translation>설치 중</translation>
    </message>
    <message>
        <source>UNINSTALLING</source>
        <translation>제거 중</translation>
    </message>
    <message>
        <source>Reboot the PC</source>
        <translation>PC를 재부팅하세요</translation>
    </message>
    <message>
        <source>install</source>
        <translation>설치</translation>
    </message>
    <message>
        <source>uninstall</source>
        <translation>제거</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, please install the following Brisvane audio driver by clicking YES when prompted.
Please make sure the dock is connected to proceed.</source>
        <translation>PLEXA에서 헤드셋의 모든 기능을 사용하려면 메시지가 표시될 때 예를 클릭하여 Brisvane 오디오 드라이버를 설치하세요.
도크가 연결되어 있는지 확인하세요.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, it is required to update the currently installed Brisvane audio driver on an OS level. This will happen in 4 steps:
1. The current and outdated driver will be uninstalled.
2. The PC has to reboot to finish removal of the old audio driver.
3. The new version of the audio driver will be installed.
4. The PC has to reboot to finish installation of the new audio driver.</source>
        <translation>PLEXA에서 헤드셋의 모든 기능을 사용하려면 Brisvane 오디오 드라이버를 4단계로 업데이트해야 합니다.
1. 이전 드라이버를 제거합니다.
2. PC를 재부팅하여 제거를 완료합니다.
3. 새 드라이버를 설치합니다.
4. PC를 재부팅하여 설치를 완료합니다.</translation>
    </message>
    <message>
        <source>In order to use all of the headset features in PLEXA, Please reboot the PC now.</source>
        <translation>PLEXA에서 헤드셋의 모든 기능을 사용하려면 지금 PC를 재부팅하세요.</translation>
    </message>
    <message>
        <source>The audio driver was not changed. Please try again.</source>
        <translation>오디오 드라이버가 변경되지 않았습니다. 다시 시도하세요.</translation>
    </message>
    <message>
        <source>The PC has to reboot to finish the audio driver %1 process. Please reboot the PC now.</source>
        <translation>오디오 드라이버 %1를 완료하려면 지금 PC를 재부팅하세요.</translation>
    </message>
</context>
<context>
    <name>mic_enable_fm_c</name>
    <message>
        <source>OPEN</source>
        <translation>열기</translation>
    </message>
    <message>
        <source>FINISH</source>
        <translation>완료</translation>
    </message>
</context>
<context>
    <name>vask_xp_air_base_device_c</name>
    <message>
        <source>Our software detected that at least one of your Vask XP Air profiles has macros assigned.
</source>
        <translation>Vask XP Air의 프로필 중 하나 이상에 매크로가 할당되어 있습니다.
</translation>
    </message>
    <message>
        <source>Through today's update, these macros will no longer work and action is required.
</source>
        <translation>오늘 업데이트로 이 매크로가 더 이상 작동하지 않으므로 조치가 필요합니다.
</translation>
    </message>
    <message>
        <source>In order to make your macros function properly again,
</source>
        <translation>매크로가 다시 작동하게 하려면
</translation>
    </message>
    <message>
        <source>please select your Vask XP Air in the top row of Plexa,
</source>
        <translation>Plexa 상단에서 Vask XP Air를 선택하고
</translation>
    </message>
    <message>
        <source>click on the small arrow next to “Profile Slot 1” in the bottom row and select “Export Profile…”.
</source>
        <translation>하단 첫 번째 프로필의 화살표를 클릭하여 프로필을 내보내세요.
</translation>
    </message>
    <message>
        <source>Make sure to do this for all 5 profiles.
</source>
        <translation>5개 프로필 모두에 대해 수행하세요.
</translation>
    </message>
    <message>
        <source>Afterwards,
 navigate to the “Advanced Settings“ tab of your Vask XP Air and 
 click on “Reset” within the “Reset Settings” box.
</source>
        <translation>그런 다음 Vask XP Air의 설정을 열고 장치를 초기화하세요.
</translation>
    </message>
    <message>
        <source>Please unplug your mouse from your PC and plug it in again,
</source>
        <translation>마우스를 분리했다가 다시 연결하세요.
</translation>
    </message>
    <message>
        <source>please make sure to plug it directly into your PC and avoid using a USB Hub/KVM Switch.
</source>
        <translation>USB 허브나 KVM 스위치 없이 PC에 직접 연결하세요.
</translation>
    </message>
    <message>
        <source>You can now re-import your profiles by following the same process you did when exporting them.
</source>
        <translation>이제 같은 방법으로 프로필을 다시 가져올 수 있습니다.
</translation>
    </message>
    <message>
        <source>This time,
 just select “Import profile...” after clicking the arrow next to “Profile Slot 1”.
</source>
        <translation>이번에는 화살표를 클릭한 후 가져오기를 선택하세요.
</translation>
    </message>
    <message>
        <source>Please repeat this process for every profile.
</source>
        <translation>각 프로필에 대해 반복하세요.
</translation>
    </message>
    <message>
        <source>If you need more detailed information on importing and exporting your profiles,
 please have a look into our guide:
</source>
        <translation>가져오기와 내보내기에 대한 자세한 내용은 가이드를 참조하세요:
</translation>
    </message>
    <message>
        <source>IMPORTANT</source>
        <translation>중요</translation>
    </message>
    <message>
        <source>Otherwise, feel free to contact our Technical Support Team:</source>
        <translation>기술 지원팀에 문의하셔도 됩니다:</translation>
    </message>
    <message>
        <source>Don't display this popup again.</source>
        <translation>이 메시지를 다시 표시하지 않음</translation>
    </message>
</context>
</TS>
