#!/usr/bin/env bash
# A checkout that is copied with its build folder must build its own sources, not those of the first one.
#
#     copied_checkout.sh CHECKOUT
set -euo pipefail

folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
mkdir -p "$folder/first/scripts"
cd "$folder/first"
cp "$1/scripts/build" scripts
cp "$1/CMakePresets.json" .
cat >CMakeLists.txt <<'END'
cmake_minimum_required(VERSION 3.25)
project(small NONE)
add_custom_target(show ALL COMMAND ${CMAKE_COMMAND} -E cat ${CMAKE_SOURCE_DIR}/text)
END

built() { "$1/scripts/build" | grep '^built: '; }
echo "built: first" >text
[ "$(built .)" = "built: first" ]
cp -a . ../second
echo "built: second" >../second/text
[ "$(built ../second)" = "built: second" ]
[ "$(built .)" = "built: first" ]
