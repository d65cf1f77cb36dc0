# The programs look for the game's files in ../share/nimbrel, seen from their own folder. In the
# build folder links stand there; an installed folder holds copies, and can be moved anywhere.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/share/nimbrel)
foreach(folder ${CMAKE_SOURCE_DIR}/cfg ${CMAKE_SOURCE_DIR}/res ${CMAKE_BINARY_DIR}/assets)
    cmake_path(GET folder FILENAME name)
    file(CREATE_LINK ${folder} ${CMAKE_BINARY_DIR}/share/nimbrel/${name} SYMBOLIC)
    install(DIRECTORY ${folder} DESTINATION share/nimbrel)
endforeach()

install(TARGETS nimbrel nimbrel-server DESTINATION bin)
install(PROGRAMS tools/nimbrel-play DESTINATION bin)
install(FILES tools/serve.sh DESTINATION share/nimbrel)
