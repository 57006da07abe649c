# One player's first four days, with pointer and keys alone.
. "$(dirname "$0")/common"

start 2026-06-01T12:00:00Z lessons
start 2026-06-01T14:00:00Z first-evening
start 2026-06-02T18:00:00Z next-day
grep -qs "The pike has my lure" "$data"/server/support/*/request.json || fail "The server has no support request."
grep -qs "^Mk01" "$data"/server/support/*/saveData || fail "The support request has no saved game with it."
expect_in_save '"Identifier": "sale-' "the purchase"
expect_from reminders comeback "an invitation to come back"
give_hours 120 150
start 2026-06-03T12:00:00Z home-lessons
# Paid, and the power fails before the pearls are handed over.
"${tool[@]}" store buy halvik.pearls20 --store=die --data-dir "$data" --now 2026-06-03T15:00:00Z >"$scratch/output" 2>&1 || true
start 2026-06-03T18:00:00Z second-lake --notification claim
grep -qsi lakepowell "$data/downloadedBundles.json" || fail "The second lake did not come from the server."
expect_from "server copies" 2026-06-03 "the day's spare copy"
# The rivals follow from the date. In this half hour a fish of a pound and a half wins a prize.
start 2026-06-04T08:00:30Z tournament-begun
start 2026-06-04T08:02:00Z tournament
start 2026-06-04T09:00:00Z prize --test-device
expect_in_save '"TournamentsPlaced": 1' "the tournament's prize"
