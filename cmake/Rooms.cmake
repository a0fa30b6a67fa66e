# One static library for each room of the suite, and one test program beside each. The order of the
# suite_room calls is the order of the rooms: each links every room named before it.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)
set(CMAKE_LIBRARY_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/bin)

option(SUITE_TESTS "Build the test programs" OFF)
option(SUITE_SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
option(SUITE_WERROR "Treat warnings as errors" OFF)

find_program(CCACHE_PROGRAM ccache)
if(CCACHE_PROGRAM)
  set(CMAKE_C_COMPILER_LAUNCHER ${CCACHE_PROGRAM})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE_PROGRAM})
endif()

# Tables and pixels must come out the same on every machine: no fused multiply-add.
# g++ 12 sees overlapping copies in the concatenation of plain strings: -Wno-restrict.
add_compile_options(-Wall -Wextra -Wno-restrict -ffp-contract=off)
# Programs load only the libraries that they call, and start the faster for it.
add_link_options(-Wl,--as-needed)
if(SUITE_WERROR)
  add_compile_options(-Werror)
endif()
if(SUITE_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

if(SUITE_TESTS)
  enable_testing()
  find_package(GTest REQUIRED)
  include(GoogleTest)
  file(GLOB testing_sources CONFIGURE_DEPENDS testing/*.cpp)
  add_library(testing STATIC ${testing_sources})
  target_include_directories(testing PUBLIC ${CMAKE_SOURCE_DIR})
  target_link_libraries(testing PUBLIC GTest::gtest GTest::gmock)

  # The tests of rooms with windows get a virtual display, and mouse and keys on it.
  find_package(PkgConfig REQUIRED)
  pkg_check_modules(TEST_DISPLAY REQUIRED IMPORTED_TARGET gtk+-3.0 x11 xtst)
  file(GLOB window_testing_sources CONFIGURE_DEPENDS testing/windows/*.cpp)
  add_library(testing-windows STATIC ${window_testing_sources})
  target_link_libraries(testing-windows PUBLIC testing wxWidgets PRIVATE PkgConfig::TEST_DISPLAY)
endif()

set_property(GLOBAL PROPERTY SUITE_ROOMS "")
set_property(GLOBAL PROPERTY SUITE_ROOM_LINES "")
set_property(GLOBAL PROPERTY SUITE_SOURCES "")

# Sets <out> to the files of the given folders that match the patterns.
function(suite_files out folders)
  set(found "")
  foreach(folder IN LISTS folders)
    set(mode GLOB)
    if(folder MATCHES "/\\*\\*$")
      string(REPLACE "/**" "" folder ${folder})
      set(mode GLOB_RECURSE)
    endif()
    foreach(pattern IN LISTS ARGN)
      file(${mode} part CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/${pattern})
      list(APPEND found ${part})
    endforeach()
  endforeach()
  set(${out} "${found}" PARENT_SCOPE)
endfunction()

# suite_test(name room sources...): one test program for a room or program folder.
function(suite_test name room)
  if(NOT SUITE_TESTS OR NOT ARGN)
    return()
  endif()
  add_executable(${name}-test ${ARGN})
  target_link_libraries(${name}-test PRIVATE ${room} testing GTest::gtest_main)
  set_target_properties(${name}-test PROPERTIES
      RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tests
      # Libraries that are loaded at run time lie beside the programs. Only the old form of the path counts
      # when the sanitizer stands between a program and the loader.
      BUILD_RPATH ${CMAKE_BINARY_DIR}/bin)
  target_link_options(${name}-test PRIVATE -Wl,--disable-new-dtags)
  gtest_discover_tests(${name}-test
      DISCOVERY_MODE PRE_TEST
      TEST_PREFIX "${name}/"
      WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
      PROPERTIES TIMEOUT 300
                 ENVIRONMENT "SUITE_BIN=${CMAKE_BINARY_DIR}/bin;SUITE_SOURCE=${CMAKE_SOURCE_DIR};OMP_WAIT_POLICY=passive")
endfunction()

# suite_room(name FOLDERS ... [LINK ...] [OPTIMISE] [WINDOWS] [PROGRAMS])
function(suite_room name)
  cmake_parse_arguments(room "OPTIMISE;WINDOWS;PROGRAMS" "" "FOLDERS;LINK" ${ARGN})
  suite_files(sources "${room_FOLDERS}" *.cpp *.c)
  suite_files(headers "${room_FOLDERS}" *.h *.inc)
  set(tests ${sources})
  list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
  list(FILTER sources EXCLUDE REGEX "(Test|Main)\\.cpp$")

  get_property(above GLOBAL PROPERTY SUITE_ROOMS)
  if(sources)
    add_library(${name} STATIC ${sources})
    set(scope PUBLIC)
    if(room_OPTIMISE AND NOT SUITE_SANITIZE)
      # Nobody reads errno or the floating-point flags; keeping them up would forbid vector code.
      target_compile_options(${name} PRIVATE -O3 -fno-math-errno -fno-trapping-math)
    endif()
    add_dependencies(${name} check-rooms)
  else()
    add_library(${name} INTERFACE)
    set(scope INTERFACE)
  endif()
  target_include_directories(${name} ${scope} ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/generated)
  target_link_libraries(${name} ${scope} ${above} ${room_LINK})
  suite_test(${name} ${name} ${tests})

  set(marks "")
  if(room_PROGRAMS)
    string(APPEND marks "+programs")
  else()
    set_property(GLOBAL PROPERTY SUITE_ROOMS ${name} ${above})
  endif()
  if(room_WINDOWS)
    string(APPEND marks "+windows")
    if(TARGET ${name}-test)
      target_link_libraries(${name}-test PRIVATE testing-windows)
    endif()
  endif()
  string(REPLACE ";" " " folders "${room_FOLDERS}")
  set_property(GLOBAL APPEND PROPERTY SUITE_ROOM_LINES "${name}${marks} ${folders}")
  set_property(GLOBAL APPEND PROPERTY SUITE_SOURCES ${sources} ${headers})
endfunction()

# suite_loaded_library(name room folder): a shared library that programs load while they run, installed beside
# them. It has its own copy of everything up to the given room, and shows only what exports.map in its folder
# names, so that the two copies never mix.
function(suite_loaded_library name room folder)
  suite_files(sources ${folder} *.cpp)
  suite_files(headers ${folder} *.h)
  set(exports ${CMAKE_SOURCE_DIR}/${folder}/exports.map)
  add_library(${name} MODULE ${sources})
  target_link_libraries(${name} PRIVATE ${room})
  target_link_options(${name} PRIVATE -Wl,--version-script=${exports} -Wl,--no-undefined)
  set_target_properties(${name} PROPERTIES
      CXX_VISIBILITY_PRESET hidden VISIBILITY_INLINES_HIDDEN ON LINK_DEPENDS ${exports})
  add_dependencies(${name} check-rooms)
  set_property(GLOBAL APPEND PROPERTY SUITE_ROOM_LINES "${name}+over-${room} ${folder}")
  set_property(GLOBAL APPEND PROPERTY SUITE_SOURCES ${sources} ${headers})
endfunction()

# suite_program(name room source): a program over everything up to the given room. Its source is named
# ...Main.cpp, which keeps it out of the room's library.
function(suite_program name room)
  add_executable(${name} ${ARGN})
  target_link_libraries(${name} PRIVATE ${room})
  add_dependencies(${name} check-rooms)
  if(TARGET ${room}-test)
    add_dependencies(${room}-test ${name})
  endif()
endfunction()

# Writes down which folder is in which room and checks the includes whenever a source changes.
function(suite_finish)
  get_property(lines GLOBAL PROPERTY SUITE_ROOM_LINES)
  get_property(sources GLOBAL PROPERTY SUITE_SOURCES)
  string(REPLACE ";" "\n" text "${lines}")
  file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/rooms.txt CONTENT "${text}\n" @ONLY)
  add_custom_command(
      OUTPUT ${CMAKE_BINARY_DIR}/rooms.stamp
      COMMAND /usr/bin/python3 ${CMAKE_SOURCE_DIR}/cmake/check_rooms.py ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/rooms.txt
      COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/rooms.stamp
      DEPENDS ${sources} ${CMAKE_BINARY_DIR}/rooms.txt ${CMAKE_SOURCE_DIR}/cmake/check_rooms.py
      COMMENT "Checking which room includes which"
      VERBATIM)
  add_custom_target(check-rooms DEPENDS ${CMAKE_BINARY_DIR}/rooms.stamp)
endfunction()
