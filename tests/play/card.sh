#!/bin/bash
# tests/play/card.sh FOLDER: plays as on a machine with a graphics card, and no draw may ask for what only the driver here
# forgives. See tools/judge.cpp. What else the scripts expect is tested without it.
set -euo pipefail
folder=$1
mkdir -p "$folder"
tools/build play judge
export JUDGE=$folder/faults.txt
rm -f "$JUDGE"
for script in qualities fire; do
    grep -v ' expect ' "tests/play/$script.txt" > "$folder/script.txt"
    LD_PRELOAD=build/play/libjudge.so build/play/vantrel --headless --size 320x180 --fps 10 \
        --script "$folder/script.txt" --out "$folder"
    [ ! -s "$JUDGE" ] || { cat "$JUDGE"; exit 1; }
done
