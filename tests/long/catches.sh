#!/usr/bin/env bash
# usage: tests/long/catches.sh [CATCHES [SEED]]
# Plays in real time, four games at once, on all lakes and with all four hands, until that many fish have been shown.
# A catch takes half a minute to a minute. Every catch leaves a picture, and a game that fails its folder, with log and core dump.
set -uo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/../.." && pwd)
. "$root/scripts/prepare"
need_packages display
wanted=${1:-500} seed=${2:-1}
build_project src/Desktop "$root/artifacts/bin/Desktop/release/Halvik.dll"
folder=$root/artifacts/catches
rm -rf "$folder"; mkdir -p "$folder"
ulimit -c unlimited
mapfile -t lakes < <(grep -o '"id": "lake[A-Za-z]*"' "$root/content/catalogue/lakes.json" | cut -d'"' -f4 | grep -v Tutorial)
hands=(quick slow hesitant wild)

count() { find "$folder" -name '*.png' | wc -l; }

# usage: evening NUMBER    two places, and two fish at each
evening() {
    local number=$1 place lake hand spot
    echo 'wait-for "Play" 300'
    echo 'rich-save'
    for place in 0 1; do
        lake=${lakes[$(((number * 2 + place) % ${#lakes[@]}))]} hand=${hands[$(((number + number / 6 + place) % 4))]} spot=$((number / 6 % 3))
        echo "put-out ${lake}Spot$spot"
        echo 'wait-for "Go fishing" 300'
        echo 'press "Go fishing"'
        for fish in 1 2; do
            echo "angler $hand 1200"
            echo 'wait-for "FishCaughtAnimationComplete" 300'
            echo 'expect-fish-upright'
            echo "shot $lake-$spot-$hand-$fish.png"
            [ $fish = 2 ] || echo 'reach "Gear" "Yes" "Release" "Fish!"'
        done
    done
}

play() {
    local game=$1 number run
    for ((number = game; $(count) < wanted; number += 4)); do
        run=$folder/$number
        mkdir -p "$run"
        evening "$number" >"$run/evening.txt"
        if (cd "$run" && on_virtual_display timeout 3000 dotnet "$root/artifacts/bin/Desktop/release/Halvik.dll" --data-dir "$run/data" \
            --pictures "$run" --seed $((seed * 1000 + number)) --size 640x360 --level 1 --verbose --script "$run/evening.txt") >"$run/output" 2>&1; then
            rm -rf "$run/data" "$run/output"
        elif grep -q 'no fish was landed in time; .* Fish!$' "$run/output"; then
            # Hasty hands lose all their lines to the great fish of far lakes, and then the gear's card asks for another.
            echo "No line left: $run"
            rm -rf "$run/data" "$run/output"
        else
            echo "FAILED $run: $(tail -n 3 "$run/output")"
        fi
    done
}

for game in 0 1 2 3; do play $game & done
wait
failures=$(find "$folder" -name output | wc -l)
echo "$(count) catches, $failures failed games"
[ "$failures" -eq 0 ]
