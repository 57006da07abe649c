# A click hits on a dense display too, where the mouse is told in points, of which each has several pixels.
. "$(dirname "$0")/common"

export XDG_RUNTIME_DIR=$scratch
weston --backend=x11-backend.so --shell=kiosk-shell.so --width=640 --height=360 --scale=2 --socket=wayland-check --no-config --idle-time=0 \
    >"$scratch/output" 2>&1 &
find_window() { window=$(xdotool search --limit 1 --class weston); }
within $patience find_window || fail "The Wayland compositor did not start."

# Only the game must not see the X server.
game=(env -u DISPLAY WAYLAND_DISPLAY=wayland-check "${game[@]}")
run_game --level 1 <<<"$to_globe"
click Play
await "Choose a lake is at"
