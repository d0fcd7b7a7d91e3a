# One library for each folder of src/ and dormant/. A folder sees the headers of the folders that it USES and of
# those below them, and no others: an include that climbs does not compile.

find_package(Qt5 5.15 REQUIRED COMPONENTS Core Gui Widgets Network Xml DBus Concurrent Multimedia Svg WebSockets Test UiPlugin)
find_package(PkgConfig REQUIRED)

add_library(suite_settings INTERFACE)
target_compile_options(suite_settings INTERFACE -Wall -Wextra -Werror
    -Wno-missing-field-initializers -Wno-unused-lambda-capture) # rows of tables name the fields that they set
target_link_libraries(suite_settings INTERFACE
    Qt5::Widgets Qt5::Network Qt5::Xml Qt5::DBus Qt5::Concurrent Qt5::Multimedia)
target_compile_definitions(suite_settings INTERFACE _REENTRANT) # libpulse sets it; a precompiled header must agree
target_link_options(suite_settings INTERFACE -fuse-ld=lld -Wl,--as-needed -Wl,--threads=1) # many link at once
if(SANITIZE)
    target_compile_options(suite_settings INTERFACE -fsanitize=address,undefined -fno-omit-frame-pointer
        -fno-sanitize=vptr)
    target_link_options(suite_settings INTERFACE -fsanitize=address,undefined)
endif()
if(FUZZ)
    target_compile_options(suite_settings INTERFACE -fsanitize=fuzzer-no-link)
endif()

file(WRITE ${CMAKE_BINARY_DIR}/precompiled.cpp "")
add_library(precompiled OBJECT ${CMAKE_BINARY_DIR}/precompiled.cpp)
target_link_libraries(precompiled PRIVATE suite_settings)
target_compile_options(suite_settings INTERFACE "SHELL:-Xclang -fno-pch-timestamp") # for the compiler cache
target_precompile_headers(precompiled PRIVATE
    <QtCore> <QtWidgets>
    <algorithm> <array> <functional> <memory> <optional> <string> <vector>)

function(suite_target target)
    set_target_properties(${target} PROPERTIES AUTOMOC ON AUTORCC ON AUTOGEN_ORIGIN_DEPENDS OFF
        AUTOMOC_EXECUTABLE ${CMAKE_SOURCE_DIR}/tools/moc AUTOMOC_COMPILER_PREDEFINES OFF)
    target_precompile_headers(${target} REUSE_FROM precompiled)
endfunction()

# Makes ui_<form>.h of every designer form. AUTOUIC would take any header named ui_... for such a form.
function(suite_forms target)
    list(FILTER ARGN INCLUDE REGEX "\\.ui$")
    set(folder ${CMAKE_CURRENT_BINARY_DIR}/${target}_forms)
    file(MAKE_DIRECTORY ${folder})
    foreach(form IN LISTS ARGN)
        get_filename_component(name ${form} NAME_WE)
        set(header ${folder}/ui_${name}.h)
        add_custom_command(OUTPUT ${header} COMMAND Qt5::uic -o ${header} ${form} DEPENDS ${form})
        set_source_files_properties(${header} PROPERTIES SKIP_AUTOMOC ON)
        target_sources(${target} PRIVATE ${header})
    endforeach()
    target_include_directories(${target} PRIVATE ${folder})
endfunction()

# suite_folder(<path> [USES <folder>...] [PACKAGES <pkg-config name>...] [LIBRARIES <library>...])
# A folder without files yet passes on what it uses. main.cpp and module.cpp belong to programs and modules.
function(suite_folder path)
    cmake_parse_arguments(FOLDER "" "" "USES;PACKAGES;LIBRARIES" ${ARGN})
    string(REPLACE "/" "_" name ${path})
    file(GLOB sources CONFIGURE_DEPENDS ${path}/*.cpp ${path}/*.h ${path}/*.ui ${path}/*.qrc)
    list(FILTER sources EXCLUDE REGEX "/(main|module)\\.cpp$")
    set(view ${CMAKE_BINARY_DIR}/include/${name})
    get_filename_component(parent ${view}/${path} DIRECTORY)
    file(MAKE_DIRECTORY ${parent})
    file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR}/${path} ${view}/${path} SYMBOLIC)

    set(below)
    foreach(folder IN LISTS FOLDER_USES)
        string(REPLACE "/" "_" folder ${folder})
        if(TARGET ${folder})
            list(APPEND below ${folder})
        endif()
    endforeach()
    foreach(package IN LISTS FOLDER_PACKAGES)
        pkg_check_modules(${package} REQUIRED IMPORTED_TARGET ${package})
        list(APPEND FOLDER_LIBRARIES PkgConfig::${package})
    endforeach()

    set(code ${sources})
    list(FILTER code INCLUDE REGEX "\\.(cpp|ui|qrc)$")
    set(objects ${sources})
    list(FILTER objects INCLUDE REGEX "\\.h$")
    set(has_object FALSE)
    foreach(header IN LISTS objects)
        file(STRINGS ${header} found REGEX "Q_OBJECT" LIMIT_COUNT 1)
        if(found)
            set(has_object TRUE)
        endif()
    endforeach()
    if(code OR has_object)
        add_library(${name} STATIC ${sources})
        suite_target(${name})
        if(NOT "${objects}" STREQUAL "${${name}_headers}") # ninja does not see that a header is new
            file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
            set(${name}_headers "${objects}" CACHE INTERNAL "")
        endif()
        suite_forms(${name} ${sources})
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(${name} ${scope} ${view})
    target_link_libraries(${name} ${scope} suite_settings ${below} ${FOLDER_LIBRARIES})
endfunction()

# A program: <folder>/main.cpp and the folder's library. A module: <folder>/module.cpp likewise, loaded by name.
function(suite_program name path)
    string(REPLACE "/" "_" folder ${path})
    if(EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${path}/main.cpp)
        add_executable(${name} ${path}/main.cpp)
        suite_part(${name} ${folder} ${ARGN})
    endif()
endfunction()

function(suite_module name path)
    string(REPLACE "/" "_" folder ${path})
    if(EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${path}/module.cpp)
        add_library(${name}_module MODULE ${path}/module.cpp) # folders may be called like their module
        set_target_properties(${name}_module PROPERTIES OUTPUT_NAME ${name})
        suite_part(${name}_module ${folder} ${ARGN})
        # It stays mapped: its log, with the open file, lasts as long as the program.
        target_link_options(${name}_module PRIVATE -Wl,-z,nodelete)
    endif()
endfunction()

function(suite_part name folder)
    suite_target(${name})
    target_link_libraries(${name} PRIVATE suite_settings ${ARGN})
    if(TARGET ${folder})
        target_link_libraries(${name} PRIVATE ${folder})
    endif()
    set_target_properties(${name} PROPERTIES
        RUNTIME_OUTPUT_DIRECTORY ${SUITE_FOLDER} LIBRARY_OUTPUT_DIRECTORY ${SUITE_FOLDER})
endfunction()

# Makes the target "suite" of everything that these folders and their sub-folders build.
function(suite_of_all)
    if(NOT TARGET suite)
        add_custom_target(suite)
    endif()
    foreach(folder IN LISTS ARGN)
        get_directory_property(targets DIRECTORY ${folder} BUILDSYSTEM_TARGETS)
        get_directory_property(below DIRECTORY ${folder} SUBDIRECTORIES)
        add_dependencies(suite ${targets})
        suite_of_all(${below})
    endforeach()
endfunction()

# Makes <name>_test.moc. AUTOMOC would compile a second, empty file for each test.
function(suite_test_moc name file)
    set(moc ${CMAKE_CURRENT_BINARY_DIR}/moc/${name}.moc)
    file(MAKE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/moc)
    add_custom_command(OUTPUT ${moc} COMMAND ${CMAKE_SOURCE_DIR}/tools/moc -o ${moc} ${file} DEPENDS ${file})
    target_sources(${name} PRIVATE ${moc})
    target_include_directories(${name} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/moc)
    set_target_properties(${name} PROPERTIES AUTOMOC OFF AUTORCC OFF)
endfunction()

# Every <name>_test.cpp in tests/<folder> is a test of its own. Each runs on a desktop of its own
# (display, session bus, home folder), so tests never meet. Those that USE simulated see simulated devices.
# A test named every_... goes through many products, in four shares side by side.
# Benchmarks live in speed: they run first, two at a time, and not under the sanitizers.
function(suite_tests path)
    cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})
    file(GLOB files CONFIGURE_DEPENDS ${path}/*_test.cpp)
    string(REPLACE "/" "_" TESTS_USES "${TESTS_USES}")
    set(run ${CMAKE_SOURCE_DIR}/tests/desktop)
    if(simulated IN_LIST TESTS_USES)
        list(APPEND run ${SIMULATED_RUN})
    endif()
    foreach(file IN LISTS files)
        get_filename_component(name ${file} NAME_WE)
        add_executable(${name} ${file})
        suite_target(${name})
        suite_test_moc(${name} ${file})
        target_link_libraries(${name} PRIVATE suite_settings ${TESTS_USES} Qt5::Test)
        target_compile_options(${name} PRIVATE -include ${CMAKE_SOURCE_DIR}/tests/patience.h)
        target_compile_definitions(${name} PRIVATE SUITE_FOLDER="${SUITE_FOLDER}")
        add_dependencies(${name} suite)
        if(name MATCHES "^every_")
            foreach(share RANGE 1 4)
                add_test(NAME ${path}/${share}/${name} COMMAND ${run} $<TARGET_FILE:${name}>)
                set_tests_properties(${path}/${share}/${name} PROPERTIES
                    TIMEOUT 1500 COST 100 ENVIRONMENT TEST_SHARE=${share}/4)
                if(share GREATER 1)
                    set_tests_properties(${path}/${share}/${name} PROPERTIES LABELS unsanitized)
                elseif(SANITIZE) # slow there: every eighth product will do
                    set_tests_properties(${path}/${share}/${name} PROPERTIES ENVIRONMENT TEST_SHARE=1/8)
                endif()
            endforeach()
            continue()
        endif()
        add_test(NAME ${path}/${name} COMMAND ${run} $<TARGET_FILE:${name}>)
        set_tests_properties(${path}/${name} PROPERTIES TIMEOUT 900)
        if(path STREQUAL speed)
            set_tests_properties(${path}/${name} PROPERTIES LABELS speed COST 300 PROCESSORS 3)
        elseif(path MATCHES "^(monitor|program)$") # long ones
            set_tests_properties(${path}/${name} PROPERTIES COST 50)
        endif()
    endforeach()
endfunction()
