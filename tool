#!/usr/bin/env bash
# Developer commands. ./tool --help lists them.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")" && pwd)
. "$root/scripts/prepare"
tool=$root/artifacts/bin/Tools/release/HalvikTool.dll
build_project src/Tools "$tool"
exec dotnet "$tool" "$@"
