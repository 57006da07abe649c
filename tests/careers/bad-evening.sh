# A new player for whom nothing works but the game: the home lake can be fished, and every refusal has a way on.
. "$(dirname "$0")/common"
broken=(--network down --store=fail --ads=nofill --profile=fail)

start 2026-06-01T12:00:00Z lessons "${broken[@]}"
start 2026-06-01T14:00:00Z refusals "${broken[@]}"
give_hours 120 150
start 2026-06-02T12:00:00Z home-lessons "${broken[@]}"
start 2026-06-02T14:00:00Z stranded "${broken[@]}"
