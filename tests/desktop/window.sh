# The real window under a window manager, worked with xdotool.
. "$(dirname "$0")/common"

# Nobody's own settings, and no animation during which a click would miss.
cat >"$scratch/openbox.xml" <<'SETTINGS'
<openbox_config xmlns="http://openbox.org/3.4/rc">
  <theme><animateIconify>no</animateIconify></theme>
  <keyboard><keybind key="A-F4"><action name="Close"/></keybind></keyboard>
</openbox_config>
SETTINGS
openbox --sm-disable --config-file "$scratch/openbox.xml" --startup "touch $scratch/managed" >/dev/null 2>&1 &
manager=$!
within $patience test -e "$scratch/managed" || fail "The window manager did not start."

width_is() { [ "$(xdotool getwindowgeometry --shell "$window" | sed -n 's/^WIDTH=//p')" = "$1" ]; }
find_window() { window=$(xdotool search --limit 1 --name '^Halvik Fishing$'); }
is_active() { [ "$(xdotool getactivewindow 2>/dev/null)" = "$window" ]; }

# usage: start OPTION... <STEPS
start() {
    run_game "$@"
    within $patience find_window || fail "The window did not appear."
    within $patience is_active || fail "The window did not get the focus."
}

# Files are dated in steps of some milliseconds, and a save can be quicker than one.
mark_time() { touch "$scratch/before"; sleep 0.1; }
has_saved() { [ -n "$(find "$data/FakeCognito" -type f -newer "$scratch/before" 2>/dev/null)" ]; }

# usage: ends COMMAND...
ends() {
    "$@"
    within $patience has_ended || fail "The game did not end after: $*"
    wait "$running" || fail "The game ended with code $? after: $*"
}

saves_and_ends() {
    mark_time
    ends "$@"
    has_saved || fail "The game did not save after: $*"
}

# A new game, which has not been saved yet.
start_at_menu() { start --level 1 <<<"$to_globe"; }

# SDL writes what would be heard into a file.
SDL_AUDIO_DRIVER=disk SDL_AUDIO_DISK_OUTPUT_FILE=$scratch/sound start --level 1 <<'STEPS'
wait-for "Play" 900
wait 2
support
wait-for "Report a problem" 900
wait 1
locate "Report a problem"
wait-for "The pike" 900
locate "The pike"
STEPS
[ -n "$(head -c 9000000 "$scratch/sound" | tr -d '\0' | head -c 1)" ] || fail "Nothing can be heard in the menu."
xdotool type "The pike"
await "The pike is at"
mark_time
xdotool windowminimize "$window"
within $patience has_saved || fail "The game did not pause and save when it was minimised."
"${game[@]}" --data-dir "$data" >/dev/null || fail "The second start did not hand over to the running game."
within $patience is_active || fail "The window did not come back."
within $patience grep -q "application is resumed" "$data/log.txt" || fail "The game did not resume."
xdotool key F11
within $patience width_is 1920 || fail "F11 did not fill the screen."
xdotool key F11
within $patience width_is 640 || fail "F11 did not bring the window back."
ends kill "$running"

start_at_menu
saves_and_ends kill -TERM "$running"

start_at_menu
click Play
await "Choose a lake is at"
# The window manager sends the close message.
saves_and_ends xdotool key alt+F4

# A tap can be over before a busy window manager has answered, and counts once all the same.
start --level 1 <<'STEPS'
wait-for "Settings" 900
wait 2
locate "Settings"
wait-for "Show the lure's pattern while jigging" 900
wait 2
locate "Sound volume"
locate "Show the lure's pattern while jigging"
STEPS
click Settings
await "Show the lure's pattern while jigging is at"
kill -STOP $manager
click "Show the lure's pattern while jigging"
sleep 1
kill -CONT $manager
sleep 1
click "Sound volume" 5
sleep 1
saves_and_ends kill -TERM "$running"
dotnet "$root/artifacts/bin/Tools/release/HalvikTool.dll" save dump --data-dir "$data" >"$scratch/saved"
grep -q '"JigPatternDisplayDisabled": true' "$scratch/saved" || fail "A click did not count once."
grep -q '"SoundVolume": -2,' "$scratch/saved" || fail "A notch of the wheel did not count once."

start --level 2 --open FishingUI <<'STEPS'
wait-for "Go fishing" 900
wait 2
locate "Go fishing"
wait-for "Gear" 900
wait 2
locate "Gear"
wait-for "GameFishingBegan" 900
wait-for "Recast" 900
locate "Recast"
STEPS
click "Go fishing"
await "Gear is at"
# On a busy machine xdotool itself can be too slow for a flick.
for _ in 1 2 3 4 5; do
    xdotool mousemove --window "$window" 420 290 mousedown 1 mousemove_relative -- 0 -30 mousemove_relative -- 0 -40 mouseup 1
    within 20 said_or_ended "Recast is at" && break
done
said "Recast is at" || fail "The flick cast nothing."
saves_and_ends kill -HUP "$running"
