# A room is a folder below src/ whose sources form one object library. Rooms call each other in rings, so they never
# link each other: every program lists them all through `rooms`.
add_library(rooms INTERFACE)
target_link_libraries(rooms INTERFACE libraries)

# What nearly every file reads anyway, compiled once for all rooms.
set(PRECOMPILED <algorithm> <atomic> <coroutine> <functional> <map> <memory> <optional> <span> <string> <variant>
                <vector> <glm/glm.hpp> <glm/gtc/quaternion.hpp>)
file(CONFIGURE OUTPUT precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_link_libraries(precompiled PRIVATE libraries)
target_precompile_headers(precompiled PRIVATE ${PRECOMPILED})

set(BATCH_SIZE 32 CACHE STRING "How many files of a room are compiled at a time; with 1 every mistake is reported \
where it is")

# batches(RESULT FOLDER FILE...): a small file pays more for its headers than for itself, so the files below FOLDER are
# compiled up to BATCH_SIZE at a time, script glue apart from the rest. With .* each folder has batches of its own. The
# files are named by relative paths, so that every clone finds them in the compiler's cache. Names in anonymous
# namespaces must therefore differ within a batch's folder.
function(batches result folder)
  set(groups)
  foreach(file IN LISTS ARGN)
    file(RELATIVE_PATH path ${PROJECT_SOURCE_DIR} ${file})
    string(REGEX MATCH "^${folder}/" group ${path})
    string(REPLACE "/" "_" group ${group})
    if(path MATCHES "\\.lua\\.cpp$")
      string(APPEND group lua_)
    endif()
    list(APPEND groups ${group})
    list(APPEND lines_${group} "#include \"${path}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES groups)

  set(made)
  foreach(group IN LISTS groups)
    list(LENGTH lines_${group} count)
    math(EXPR last "${count} - 1")
    math(EXPR batches "(${count} + ${BATCH_SIZE} - 1) / ${BATCH_SIZE}")
    math(EXPR size "(${count} + ${batches} - 1) / ${batches}")
    foreach(first RANGE 0 ${last} ${size})
      list(SUBLIST lines_${group} ${first} ${size} lines)
      string(JOIN "" text ${lines})
      file(CONFIGURE OUTPUT ${group}${first}.cpp CONTENT "${text}")
      list(APPEND made ${CMAKE_CURRENT_BINARY_DIR}/${group}${first}.cpp)
    endforeach()
  endforeach()
  set(${result} ${made} PARENT_SCOPE)
endfunction()

# room([APART FILE...]): all sources below this folder that belong to no room of their own. Those named APART are
# compiled alone, since what they include gets in the way of others.
function(room)
  cmake_parse_arguments(ROOM "" "" APART ${ARGN})
  file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
  foreach(other IN LISTS ROOMS)
    if(other MATCHES "^${name}/")
      list(FILTER sources EXCLUDE REGEX "/src/${other}/")
    endif()
  endforeach()
  if(NOT sources)
    return()
  endif()
  list(TRANSFORM ROOM_APART PREPEND ${CMAKE_CURRENT_SOURCE_DIR}/)
  list(REMOVE_ITEM sources ${ROOM_APART})
  batches(batched src/${name} ${sources})

  string(REPLACE "/" "_" name room_${name})
  add_library(${name} OBJECT ${batched} ${ROOM_APART})
  target_link_libraries(${name} PRIVATE libraries)
  target_precompile_headers(${name} REUSE_FROM precompiled)
  target_link_libraries(rooms INTERFACE ${name} $<TARGET_OBJECTS:${name}>)
endfunction()
