# The app loads its content from content/ in the build folder, made from content/ and older/content/ in the
# checkout.

set(reading GraphemeData.cpp SoundButtonData.cpp SoundSliderData.cpp TaughtSound.cpp TextboxData.cpp VoiceClip.cpp) # reading aids
set(makers tools/content_build older/content_build)
file(GLOB sources CONFIGURE_DEPENDS tools/content_build/*.cpp tools/content_build/*.h older/content_build/*.cpp
    older/content_build/*.h)
list(TRANSFORM reading PREPEND app/media/)
file(GLOB lessons RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS app/curriculum/ActivityData*.cpp) # lesson contents
list(FILTER lessons EXCLUDE REGEX "ActivityData(Book|ComprehensionQuestion)")
set(parts ${reading} ${lessons} app/base/ChildTexts.cpp app/curriculum/PageFields.cpp app/curriculum/TaskData.cpp
    app/media/GrownupInstructionsData.cpp)
add_executable(content_build ${sources} ${parts})
target_link_libraries(content_build PRIVATE engine_base engine_assets)
uses(content_build librsvg-2.0 libswresample libavutil sndfile)
target_link_libraries(content_build PRIVATE flite_cmulex flite) # a pronunciation dictionary

# Content is rebuilt when the code that makes it changes, but not when the engine below does. These headers
# define what lessons can refer to, such as films.
list(APPEND parts app/base/TaskType.h app/base/VideoNameKey.h app/curriculum/PlannedLesson.h app/media/SoundFileType.h)
add_custom_target(content ALL
    COMMAND content_build content older/content ${CMAKE_BINARY_DIR}/content --program ${makers} ${parts}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMENT "Making the content"
    VERBATIM USES_TERMINAL) # to show progress

find_path(ANDIKA Andika-Regular.ttf PATHS /usr/share/fonts/truetype/andika REQUIRED)
file(COPY ${ANDIKA}/Andika-Regular.ttf ${ANDIKA}/Andika-Bold.ttf DESTINATION ${CMAKE_BINARY_DIR}/content/Fonts)

if(BUILD_TESTING)
    add_executable(content_build_tests tests/tools/ContentBuildTest.cpp)
    target_compile_definitions(content_build_tests PRIVATE CONTENT_BUILD="$<TARGET_FILE:content_build>")
    target_link_libraries(content_build_tests PRIVATE house)
    uses(content_build_tests gtest_main librsvg-2.0 sndfile)
    add_dependencies(content_build_tests content_build)
    add_test(NAME content_build COMMAND content_build_tests WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endif()
