#!/usr/bin/env bash
# Publishes the Windows program and plays it under Wine, which is installed when it is missing. Its last line counts the checks.
set -uo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"
. scripts/prepare
need_packages display wine
export root scratch=$(mktemp -d)
trap 'wineserver -k; rm -rf "$scratch"' EXIT
passed=0 failed=0
# A system of its own. Wine's memory cannot be writable at one address and executable at another, as the runtime likes it.
# Without its debugger a crash ends the program.
export TZ=UTC WINEPREFIX=$scratch/system WINEDEBUG=-all WINEDLLOVERRIDES="winemenubuilder.exe,winedbg.exe=" DOTNET_EnableWriteXorExecute=0
export folder=$scratch/published program="$scratch/published/program"

echo "The Windows program"
started=$SECONDS
missing() {
    # What the program's own list names, and all that lies beside the built game and in the content.
    grep -oP '^ {10}"\K[^"]+(?=": \{)' "$program/Halvik.deps.json" | while read -r file; do
        [ -e "$program/${file##*/}" ] || echo "$file"
    done
    (cd artifacts/packed && ls *.pack *.gz *.plist *.bytes; cd lakes && find . -type f; cd ../sounds && find . -name '*.qoa' | sed 's,^,sounds/,'; cd "$root" && git ls-files content | grep -vE '^content/(art|sound)/|\.md$') |
        while read -r file; do [ -e "$program/$file" ] || echo "$file"; done
}
if log=$(dotnet publish src/Desktop -c Release -r win-x64 --self-contained -o "$folder" -v quiet -nologo --disable-build-servers 2>&1) &&
    log=$(missing) && [ -z "$log" ]; then
    echo "ok published ($((SECONDS - started)) s)"
    passed=$((passed + 1))
else
    echo "FAILED published: $log"
    failed=$((failed + 1))
fi

# The first start makes the system. It would ask for parts of its own that the game does not need.
WINEDLLOVERRIDES="$WINEDLLOVERRIDES;mscoree,mshtml=" on_virtual_display timeout 300 bash -c 'wineboot --init; wineserver --wait' >/dev/null 2>&1

# Wine kills a program that takes a second to end, as any can on a busy machine. Only Windows' own exit code is true then.
cat >"$scratch/play.bat" <<'BATCH'
@"%~dp0published\Halvik Fishing.exe" %*
@echo The game ended with code %errorlevel%.
BATCH

play_one() {
    local name=$1 started=$SECONDS script=tests/play/$1.txt log
    # shellcheck disable=SC2046  # The script's own options are words.
    log=$(timeout 900 wine cmd /c "Z:$scratch/play.bat" --data-dir "Z:$scratch/$name" --pictures "Z:$scratch/pictures" --seed 7 --now 2026-06-02T12:00:00Z \
        --step --verbose --script "Z:$root/$script" $(sed -n '1s/^# options: //p' "$script") 2>&1)
    if [[ $log = *"ended with code 0."* ]]; then
        echo "ok $name ($((SECONDS - started)) s)"
    else
        echo "FAILED $name: $(tail -n 12 <<<"$log")"
    fi
}
export -f play_one
# Together they cross most of the game.
scripts=(start catch accounts tournament tour-places)
results=$(on_virtual_display bash -c 'printf "%s\0" "$@" | xargs -0 -P 4 -I{} bash -c "play_one {}"' _ "${scripts[@]}")
echo "$results"
played=$(grep -c '^ok ' <<<"$results")
echo "$((passed + played)) passed, $((failed + ${#scripts[@]} - played)) failed"
[ "$failed" -eq 0 ] && [ "$played" -eq ${#scripts[@]} ]
