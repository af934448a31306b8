#!/usr/bin/env bash
# Runs a command of this project on another Debian: scripts/on_debian.sh 13 ./test payment
set -euo pipefail
cd "$(dirname "$0")/.."
source scripts/common.sh

declare -A names=([12]=bookworm [13]=trixie [testing]=testing)
name=${names[${1:-}]:-}
[[ $name && $# -gt 1 ]] || fail "Usage: $0 RELEASE COMMAND..., with one of these releases: ${!names[*]}"
system=$shared_cache/debian-$1
built=$PWD/build/debian-$1
shift
((EUID == 0)) || fail "Only root can enter another system."
install_missing debootstrap util-linux

if [[ ! -d $system ]]; then
    echo "Making a Debian of $name"
    rm -rf "$system.new"
    debootstrap --variant=minbase --include=ca-certificates "$name" "$system.new" >/dev/null ||
        fail "Debian $name could not be installed. Check the network and the free space, then try again."
    mv "$system.new" "$system"
fi
cp -L /etc/resolv.conf "$system/etc/"
mkdir -p "$built" "$system/project"

# The mounts are in a namespace of their own, and so are the processes: whatever ends this, nothing stays mounted.
export -n XDG_CACHE_HOME
export HOME=/root
exec unshare --mount --pid --fork --kill-child bash -euc '
    system=$1 built=$2
    shift 2
    mount -t proc proc "$system/proc"
    mount --rbind /dev "$system/dev"
    mount --rbind /sys "$system/sys"
    mount --bind . "$system/project"
    mount --bind "$built" "$system/project/build"
    exec chroot "$system" /bin/bash -c '\''cd /project && exec "$@"'\'' - "$@"' - "$system" "$built" "$@"
