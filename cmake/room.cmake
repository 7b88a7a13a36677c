# A room is a folder below src/ whose sources form one object library. Rooms call each other in rings, so they never
# link each other: every program lists them all through `rooms`.
add_library(rooms INTERFACE)
target_link_libraries(rooms INTERFACE libraries)

# What nearly every file reads anyway; with it a file compiles in half the time.
set(PRECOMPILED <algorithm> <functional> <map> <memory> <string> <vector> <glm/glm.hpp> <glm/gtc/quaternion.hpp>)

function(room)
  file(RELATIVE_PATH name ${PROJECT_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
  string(REPLACE "/" "_" name ${name})
  file(GLOB sources CONFIGURE_DEPENDS *.cpp)
  if(NOT sources)
    return()
  endif()
  add_library(${name} OBJECT ${sources})
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE libraries)
  target_precompile_headers(${name} PRIVATE ${PRECOMPILED})
  target_link_libraries(rooms INTERFACE ${name}
                        $<FILTER:$<TARGET_OBJECTS:${name}>,EXCLUDE,\\.gch$>)
endfunction()
