# What ./run and ./test share: the packages, the build cache and the two builds. Sourced from the project's root.

# "12", "13", or "forky/sid" where nobody can know yet. Systems that are made from a Debian have this file from it.
debian=$(cut -d. -f1 /etc/debian_version 2>/dev/null || true)
# Debian 12's usual compiler is too old; the newer one there has its version in its names.
llvm=
if [[ $debian == 12 ]]; then llvm=-16; fi
packages=(
    clang$llvm libclang-rt$llvm-dev llvm$llvm clang-format$llvm cmake ninja-build ccache mold
    qt6-base-dev qt6-qpa-plugins qt6-svg-dev qt6-image-formats-plugins qt6-webengine-dev libqt6webenginecore6-bin
    qt6-multimedia-dev qt6-positioning-dev qt6-httpserver-dev qt6-websockets-dev qtkeychain-qt6-dev
    libsqlite3-dev libxml2-dev libzbar-dev libxkbcommon-dev libssl-dev libicu-dev
    libgtest-dev libgmock-dev libbenchmark-dev
    fonts-inter fonts-noto-core fonts-ipaexfont-gothic fonts-noto-color-emoji fonts-font-awesome ca-certificates tzdata
)
bench_packages=(qml6-module-qtquick qml6-module-qtqml-workerscript)

fail() {
    echo "$*" >&2
    exit 1
}

install_missing() {
    local missing=() installed package as_root=()
    command -v dpkg-query >/dev/null || fail "The set-up knows Debian only. It needs these packages: $*"
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' "$@" 2>/dev/null || true)
    for package in "$@"; do
        grep -qxF "installed $package" <<<"$installed" || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    echo "Installing ${missing[*]}"
    if ((EUID != 0)); then
        # Where root has a password, Debian's installer lets nobody use sudo.
        command -v sudo >/dev/null && sudo true ||
            fail "Only root can install them. Run this as root (\"su -\"), or ask your administrator to:
apt-get install ${missing[*]}"
        as_root=(sudo)
    fi
    # One after the other, should several begin at once. The packages' folder has locks wherever the cache may lie.
    # An installation that was broken off is ended first.
    flock --close /var/lib/dpkg "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive bash -c '
        install() { apt-get install -y -qq --no-install-recommends -o DPkg::Lock::Timeout=600 "$@"; }
        apt-get update -qq || echo "The package lists could not be updated; trying the old ones." >&2
        dpkg --configure -a
        install --fix-broken --no-remove
        install "$@"' - "${missing[@]}" ||
        fail "These packages could not be installed: ${missing[*]}. Check the network and the free space, then try again."
}

# build test|app [TARGET...]. It is a subshell, so its lock on the folder ends with it, however that comes.
build() (
    kind=$1 for_tests=OFF
    shift
    [[ $kind == test ]] && for_tests=ON
    folder=build/$kind
    mkdir -p "$folder" && [[ ! $(find "$folder" -maxdepth 1 ! -type l ! -writable) ]] ||
        fail "You may not write everywhere in the folder \"build\", as after \"sudo ./run\". Have root remove it."
    exec {lock}>"$folder/lock"
    # Some network folders know no locks. There flock answers with another code than 1, and the build goes on without.
    flock --nonblock "$lock" 2>/dev/null || (($? > 1)) ||
        { echo "Waiting for another build in this folder" && flock "$lock"; }

    # Set up anew in a folder that was renamed or copied, and after an update of a compiler or a library.
    # Without a prefix CMake would take parts of another Qt that is in the PATH.
    made_for="$PWD $shared_cache $(cksum /var/lib/dpkg/status scripts/common.sh)"
    # Ninja deletes its own file when it is broken off just after CMake has written that anew.
    if [[ ! -f $folder/build.ninja || $(cat "$folder/made_for" 2>/dev/null) != "$made_for" ]]; then
        # As --fresh does, which would delete all that is compiled, too.
        rm -rf "$folder/made_for" "$folder/CMakeCache.txt" "$folder"/CMakeFiles/[0-9]*
        cmake -G Ninja -S . -B "$folder" --log-level=WARNING -Wno-dev -DFOR_TESTS=$for_tests \
            -DSHARED_CACHE="$shared_cache" -DCMAKE_PREFIX_PATH=/usr -DCMAKE_CXX_COMPILER=clang++$llvm \
            -DCMAKE_CXX_COMPILER_LAUNCHER=ccache
        echo "$made_for" >"$folder/made_for"
    fi

    mkdir -p "$shared_cache/precompiled"
    # Ninja goes by dates, and is never done with one that is still to come, as after a clock that went ahead.
    touched=$(find . "$folder" "$shared_cache/precompiled" \( -name .git -o -path ./build \) -prune -o \
        -newermt '1 minute' -print -exec touch -h {} +) && [[ $touched ]] && rm -f "$folder/.ninja_log"
    NINJA_STATUS='[%f/%t] ' ninja -C "$folder" ${NINJA_OPTIONS:-} "$@" | show_progress
)

# Of Ninja's output: a count of the steps, and what went wrong. A failed step's whole command would bury its message.
show_progress() {
    local line step='^\[([0-9]+)/([0-9]+)\] '
    while IFS= read -r line; do
        case $line in
            'ccache '* | ': && '* | 'ninja: Entering'* | 'ninja: no work'* | *'Re-checking globbed'* | '-- '*) continue ;;
        esac
        if [[ ! $line =~ $step ]]; then
            echo "$line"
        elif [[ -t 1 ]]; then
            printf 'Building: %s of %s\r' "${BASH_REMATCH[1]}" "${BASH_REMATCH[2]}"
        elif ((BASH_REMATCH[1] % 200 == 0)); then
            echo "Building: ${BASH_REMATCH[1]} of ${BASH_REMATCH[2]}"
        fi
    done
    [[ ! -t 1 ]] || printf '\033[K'
}

shared_cache=${XDG_CACHE_HOME:-${HOME:-/tmp}/.cache}/kelbrin-build
export CCACHE_DIR=$shared_cache/ccache CCACHE_BASEDIR=$PWD CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_MAXSIZE=15G
export LC_ALL=${LC_ALL:-C.UTF-8}

# The web engine refuses to start as root with its sandbox on.
if ((EUID == 0)); then export QTWEBENGINE_DISABLE_SANDBOX=1; fi
