# The local member server. Tests link its parts and start it themselves.

add_library(members OBJECT tools/member_server/Members.cpp tools/member_server/MemberServer.cpp
    tools/member_server/Packages.cpp tools/member_server/Printables.cpp)
target_link_libraries(members PUBLIC house)
uses(members cpp-httplib libsodium nlohmann_json)
add_executable(member_server tools/member_server/main.cpp)
target_link_libraries(member_server PRIVATE members)

if(BUILD_TESTING)
    add_executable(member_server_tests tests/tools/MemberServerTest.cpp)
    target_link_libraries(member_server_tests PRIVATE members)
    uses(member_server_tests gtest_main)
    add_test(NAME member_server COMMAND member_server_tests)
endif()
