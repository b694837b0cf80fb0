#!/bin/bash
# tests/play/killed.sh FOLDER: the game is killed in the middle of a chapter, and goes on at the step that it wrote last.
set -euo pipefail
folder=$1
mkdir -p "$folder"
export VANTREL_USER=$folder/user
rm -rf "$VANTREL_USER"
play() {
    printf '%s\n' "$@" > "$folder/script.txt"
    build/play/vantrel --headless --size 320x180 --fps 10 --script "$folder/script.txt" --out "$folder"
}
# The film after the laboratory ends over the bay: there the next step begins.
if play '0 call chapter 1 2' '6 call skip film' '9 call skip film' '13 expect step 3' '13 call kill -9'; then exit 1; fi
play '0 call go on' '6 expect chapter 1' '6 expect step 3' '6 quit'
