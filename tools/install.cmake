# The last step of cmake --install: what the files need to be a game of its own.
get_filename_component(folder "$ENV{DESTDIR}${CMAKE_INSTALL_PREFIX}" ABSOLUTE)
get_filename_component(place "${CMAKE_INSTALL_PREFIX}" ABSOLUTE)

# A phone's package cannot list its folders, so a list goes along.
file(GLOB_RECURSE shipped RELATIVE ${folder}/assets ${folder}/assets/*.xml)
list(JOIN shipped "\n" shipped)
file(WRITE ${folder}/assets/files.txt "${shipped}\n")

# By these a copy of the folder knows whether it is whole.
set(sizes "")
foreach(part art assets fonts sound)
  file(GLOB_RECURSE names RELATIVE ${folder} ${folder}/${part}/*)
  foreach(name ${names})
    file(SIZE ${folder}/${name} size)
    string(APPEND sizes "${size} ${name}\n")
  endforeach()
endforeach()
file(WRITE ${folder}/sizes.txt "${sizes}")

# For the desktop's menu: link it into ~/.local/share/applications.
execute_process(COMMAND python3 -B ${CMAKE_CURRENT_LIST_DIR}/../art/build.py ${folder}/icon --only 图标
                OUTPUT_QUIET COMMAND_ERROR_IS_FATAL ANY)
file(RENAME ${folder}/icon/screens/图标.png ${folder}/icon.png)
file(REMOVE_RECURSE ${folder}/icon)
file(WRITE ${folder}/shanmen.desktop "[Desktop Entry]
Type=Application
Name=重振山门
Exec=\"${place}/shanmen\"
Icon=${place}/icon.png
Categories=Game;
")
