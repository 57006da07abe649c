# A machine that cannot run the game gets one sentence and exit code 1.
. "$(dirname "$0")/common"

# usage: refuses WORDS DATA-FOLDER [SETTING...]
refuses() {
    local words=$1 data=$2 status=0
    shift 2
    env "$@" timeout 120 "${game[@]}" --data-dir "$data" >"$scratch/output" 2>&1 || status=$?
    [ $status = 1 ] && [ "$(wc -l <"$scratch/output")" = 1 ] && grep -q "$words" "$scratch/output" \
        || fail "Expected one line with \"$words\" and exit code 1; the code was $status."
}

refuses "no display" "$scratch/data" -u DISPLAY
refuses "OpenGL 3.3" "$scratch/data" MESA_GL_VERSION_OVERRIDE=2.1
refuses "ICU" "$scratch/data" DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=1
# Not even root can make a folder in a file.
touch "$scratch/file"
refuses "cannot write" "$scratch/file/data"
