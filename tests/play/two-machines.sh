#!/bin/bash
# tests/play/two-machines.sh FOLDER: two machines share an account, and he goes on with the story on each in turn. On the
# second one the game is killed before it has sent anything.
set -euo pipefail
folder=$1
rm -rf "$folder"/{first,second,cloud.db}
mkdir -p "$folder"/{first,second}
touch "$folder/cloud.db"
play() {
    export VANTREL_USER=$folder/$1
    ln -sf ../cloud.db "$VANTREL_USER/services.db"
    printf '%s\n' "${@:2}" > "$folder/script.txt"
    build/play/vantrel --headless --scene Menu --size 320x180 --fps 10 --script "$folder/script.txt" --out "$folder"
}
play first '0 call chapter 1 3' '3 scene Menu' '7 call cloud' '9 key Enter' '12 quit'
if play second '4 call cloud' '6 key Enter' '12 call go on' '16 expect step 3' '16 call chapter 1 4' '20 call kill -9'; then
    exit 1
fi
play second '6 quit'
play first '8 call go on' '12 expect step 4' '12 quit'
