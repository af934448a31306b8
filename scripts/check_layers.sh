#!/usr/bin/env bash
# check_layers.sh SRC: fails, naming the lines, when platform/ or toolkit/ includes something that stands above it.
set -uo pipefail
cd "$1" || exit 2

# includes_beyond FLOOR ALLOWED
includes_beyond() {
    grep -rnE '^\s*#\s*include\s*"' "$1" | grep -vE "include\s*\"($2)/[^.]" | sed "s|\$|: error: $1/ stands below this|"
}

found=$(includes_beyond platform platform; includes_beyond toolkit 'platform|toolkit')
[[ -z $found ]] || { echo "$found" >&2; exit 1; }
