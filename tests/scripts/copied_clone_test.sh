#!/usr/bin/env bash
# A clone that was copied with its build must build its own sources, not those of the first place.
set -euo pipefail
source "$(dirname "$0")/../../tools/prepare.sh"

place=$(mktemp -d)
trap 'rm -r "$place"' EXIT
mkdir "$place/first"
cd "$place/first"
cat >CMakeLists.txt <<'END'
cmake_minimum_required(VERSION 3.25)
project(clone NONE)
add_custom_target(place COMMAND ${CMAKE_COMMAND} -E echo "built ${CMAKE_SOURCE_DIR}")
END
build place
cp -a . ../copy
cd ../copy
build place | grep "built $PWD"
