# The published game plays its start outside the source tree, on Wayland, and names all that it ships.
. "$(dirname "$0")/common"
folder="$scratch/Halvik Fishing"
system=linux-$([ "$(uname -m)" = aarch64 ] && echo arm64 || echo x64)

# Build servers would outlive the check and hold its output open.
dotnet publish "$root/src/Desktop" -c Release -r "$system" --self-contained -o "$folder" -v quiet -nologo --disable-build-servers \
    >"$scratch/output" 2>&1 || fail "The game could not be published."
[ -z "$(find "$folder" -name 'HalvikContentBuild*')" ] || fail "The content build was published with the game."
diff <(cd "$root/artifacts/packed/sounds" && ls ./*.qoa) <(cd "$folder/program/sounds" && ls ./*.qoa) || fail "Sounds are missing."
for package in $(grep -oP '"path": "\K[^/"]+' "$folder/program/Halvik.deps.json"); do
    grep -qiE "(^| )$package(,| |$)" "$folder/program/THIRD-PARTY-NOTICES.txt" || fail "THIRD-PARTY-NOTICES.txt does not name $package."
done

cd /
export XDG_RUNTIME_DIR=$scratch WAYLAND_DISPLAY=wayland-check
weston --backend=headless-backend.so --socket=$WAYLAND_DISPLAY --no-config --idle-time=0 >"$scratch/output" 2>&1 &
within 180 test -S "$scratch/$WAYLAND_DISPLAY" || fail "The Wayland compositor did not start."
# X11 would do for the game too.
unset DISPLAY
script=$root/tests/play/start.txt
# shellcheck disable=SC2046  # The script's own options are words.
"$folder/Halvik Fishing" --data-dir "$scratch/data" "${repeatable[@]}" --step --script "$script" $(sed -n '1s/^# options: //p' "$script") \
    >"$scratch/output" 2>&1 || fail "The published game did not play its start."
