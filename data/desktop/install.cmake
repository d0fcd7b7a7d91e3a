# Run by the installation: the suite stands in the menu, and each session starts its monitor.
set(folder ${CMAKE_INSTALL_PREFIX}/lib/vexlor-plexa)

# All users may read what is installed, also when the umask of the one who builds and installs forbids it.
execute_process(COMMAND chmod -R go+rX $ENV{DESTDIR}${folder})
macro(install_for_all file destination) # a function would keep the files from the list of the installation
    execute_process(COMMAND sh -c "umask 022 && mkdir -p \"$0\"" $ENV{DESTDIR}${destination})
    file(INSTALL ${file} DESTINATION ${destination} ${ARGN})
endmacro()

foreach(entry vexlor-plexa vexlor-plexa-monitor)
    configure_file(${CMAKE_CURRENT_LIST_DIR}/${entry}.desktop.in ${BUILD_FOLDER}/${entry}.desktop @ONLY)
endforeach()
install_for_all(${BUILD_FOLDER}/vexlor-plexa.desktop ${CMAKE_INSTALL_PREFIX}/share/applications)

# The list of an installation with "sudo" is root's, and would refuse the next one without.
if(NOT CMAKE_INSTALL_COMPONENT)
    file(REMOVE ${BUILD_FOLDER}/../install_manifest.txt)
endif()

# Desktops look for what a session starts in /etc and in the user's own settings only.
set(autostart /etc/xdg/autostart)
if(CMAKE_INSTALL_PREFIX STREQUAL "$ENV{HOME}/.local")
    set(autostart $ENV{HOME}/.config/autostart)
elseif(NOT CMAKE_INSTALL_PREFIX MATCHES "^/usr")
    set(autostart ${CMAKE_INSTALL_PREFIX}/etc/xdg/autostart)
endif()
install_for_all(${BUILD_FOLDER}/vexlor-plexa-monitor.desktop ${autostart})

# A rule that "./run" left in /etc would hide this one, and stay when the suite is removed.
set(rule 70-vexlor-plexa.rules)
install_for_all(${BUILD_FOLDER}/../suite/${rule} ${CMAKE_INSTALL_PREFIX}/lib/udev/rules.d)
if(CMAKE_INSTALL_PREFIX MATCHES "^/usr")
    file(REMOVE $ENV{DESTDIR}/etc/udev/rules.d/${rule})
endif()

file(STRINGS ${BUILD_FOLDER}/../art/resource.qrc icon REGEX "\"graphics/header/program.png")
string(REGEX REPLACE ".*>(.+)</file>.*" "\\1" icon "${icon}")
install_for_all(${icon} ${CMAKE_INSTALL_PREFIX}/share/icons/hicolor/128x128/apps RENAME vexlor-plexa.png)

# What the system asks before the agent gets the administrator's rights. It looks for that in /usr only.
set(shared /usr/share)
if(NOT CMAKE_INSTALL_PREFIX MATCHES "^/usr")
    set(shared ${CMAKE_INSTALL_PREFIX}/share)
endif()
configure_file(${CMAKE_CURRENT_LIST_DIR}/vexlor-plexa.policy.in ${BUILD_FOLDER}/example.vexlor.plexa.policy @ONLY)
install_for_all(${BUILD_FOLDER}/example.vexlor.plexa.policy ${shared}/polkit-1/actions)
