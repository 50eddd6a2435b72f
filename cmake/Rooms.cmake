# A room is a folder of sources. Rooms are object libraries: scripts, controls and assets register themselves,
# and a static library would drop them.

add_library(house INTERFACE)
target_include_directories(house INTERFACE ${CMAKE_SOURCE_DIR})
set(ENGINE_ROOMS "" CACHE INTERNAL "")
set(APP_ROOMS "" CACHE INTERNAL "")
set(ROOM_FOLDERS "" CACHE INTERNAL "")

# uses(TARGET PKG-CONFIG-MODULE...)
function(uses target)
    foreach(module ${ARGN})
        if(NOT TARGET PkgConfig::${module})
            pkg_check_modules(${module} REQUIRED IMPORTED_TARGET GLOBAL ${module})
        endif()
        target_link_libraries(${target} PUBLIC PkgConfig::${module})
    endforeach()
endfunction()

# room(FOLDER [PKG-CONFIG-MODULE...])
function(room folder)
    string(REPLACE "/" "_" name ${folder})
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    add_library(${name} OBJECT ${sources})
    set_target_properties(${name} PROPERTIES LINKER_LANGUAGE CXX) # a room may have only headers
    target_link_libraries(${name} PUBLIC house)
    if(SOURCES_TOGETHER)
        # Compiler errors there start with "In file included from" and this.
        set(place "<sources compiled together: if two of them clash, add one to alone() in CMakeLists.txt>")
        set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 12
            UNITY_BUILD_CODE_BEFORE_INCLUDE "#line 1 \"${place}\"")
        target_compile_options(${name} PRIVATE -Wno-shadow) # one source may shadow another's names
    endif()
    uses(${name} ${ARGN})
    if(folder MATCHES "^engine/")
        set(ENGINE_ROOMS ${ENGINE_ROOMS} ${name} CACHE INTERNAL "")
    else()
        set(APP_ROOMS ${APP_ROOMS} ${name} CACHE INTERNAL "")
    endif()
    set(ROOM_FOLDERS ${ROOM_FOLDERS} ${folder} CACHE INTERNAL "")
endfunction()

# alone(SOURCE...): sources that are never compiled together with others
function(alone)
    set_source_files_properties(${ARGN} PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)
endfunction()

# rooms_in_order(): rooms only depend on those listed before them
function(rooms_in_order)
    list(JOIN ROOM_FOLDERS " " folders)
    list(TRANSFORM ROOM_FOLDERS APPEND "/*.cpp" OUTPUT_VARIABLE patterns)
    list(TRANSFORM ROOM_FOLDERS APPEND "/*.h" OUTPUT_VARIABLE headers)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${patterns} ${headers})
    add_custom_command(OUTPUT rooms_in_order
        COMMAND ${CMAKE_COMMAND} "-DROOMS=${folders}" -DSTAMP=${CMAKE_BINARY_DIR}/rooms_in_order
            -P cmake/RoomsInOrder.cmake
        DEPENDS ${sources} cmake/RoomsInOrder.cmake
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)
    add_custom_target(rooms DEPENDS rooms_in_order)
endfunction()

# program(NAME SOURCE...): the whole app with its own main function. It can be built without the content, so
# the app opens even if some of the content is broken.
function(program name)
    add_executable(${name} ${ARGN})
    target_link_libraries(${name} PRIVATE ${ENGINE_ROOMS} ${APP_ROOMS})
    add_dependencies(${name} rooms)
endfunction()

# tests(STOREY): one program with all sources in tests/STOREY
function(tests storey)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${storey}/*.cpp tests/main.cpp tests/DriverLeaks.cpp)
    add_executable(${storey}_tests ${sources})
    target_link_libraries(${storey}_tests PRIVATE ${ENGINE_ROOMS} members)
    uses(${storey}_tests gmock)
    if(NOT storey STREQUAL engine)
        target_link_libraries(${storey}_tests PRIVATE ${APP_ROOMS})
        add_dependencies(${storey}_tests content)
    endif()
    add_test(NAME ${storey} COMMAND ${storey}_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()

# journeys(): tests `play` itself, and plays all files in folders named journeys
function(journeys)
    add_executable(play_tests tests/tools/PlayTest.cpp)
    target_compile_definitions(play_tests PRIVATE PLAY="$<TARGET_FILE:play>")
    target_link_libraries(play_tests PRIVATE house)
    uses(play_tests gtest_main nlohmann_json)
    add_dependencies(play_tests play)
    add_test(NAME play COMMAND play_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set(folders journeys)
    if(OLDER)
        list(APPEND folders older/journeys)
    endif()
    foreach(folder ${folders})
        file(GLOB files CONFIGURE_DEPENDS tests/${folder}/*.play)
        foreach(file ${files})
            cmake_path(GET file STEM name)
            add_test(NAME ${folder}/${name} COMMAND play ${file} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        endforeach()
    endforeach()
    foreach(rate 30 144)
        add_test(NAME journeys/at_${rate} COMMAND play tests/every_screen.play --rate ${rate}
            WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    endforeach()
    add_test(NAME journeys/window
        COMMAND ${CMAKE_SOURCE_DIR}/tests/window/virtual_screen $<TARGET_FILE:play> --window --scene Splash
            tests/window/first_book.play
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    foreach(name second_start own_size lost_display)
        add_test(NAME journeys/${name}
            COMMAND tests/window/virtual_screen tests/window/${name} $<TARGET_FILE:quorvel>
            WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    endforeach()
endfunction()
