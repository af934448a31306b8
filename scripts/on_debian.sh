#!/usr/bin/env bash
# Runs a command of this project on another Debian: scripts/on_debian.sh 13 ./test payment
# That system is made at the first call and kept in the build cache. An update is up to you:
#     scripts/on_debian.sh 13 bash -c 'apt-get update && apt-get -y dist-upgrade'
set -euo pipefail
cd "$(dirname "$0")/.."
source scripts/common.sh

if [[ ${1:-} != --inside ]]; then
    [[ ${1:-} =~ ^(12|13|testing)$ && $# -gt 1 ]] || fail "Usage: $0 12|13|testing COMMAND..."
    ((EUID == 0)) || fail "Only root can run a command on another Debian."
    install_missing debootstrap debian-archive-keyring gpgv util-linux
    unshare --mount --pid --fork true || fail "This machine lets nobody mount, so no other Debian can run on it."
    # In namespaces of their own the mounts and processes end with this script, whatever ends it. Outside of them nobody
    # sees the mounts: the system's folder can be deleted at any time.
    setpriv --pdeathsig KILL unshare --mount --pid --fork --kill-child --mount-proc scripts/on_debian.sh --inside "$@"
    exit
fi

release=$2
shift 2
system=$shared_cache/debian-$release
mkdir -p "$shared_cache" "build/debian-$release"
exec {making}>"$system.lock"
flock "$making"
if [[ ! -d $system ]]; then
    echo "Making a Debian $release"
    declare -A names=([12]=bookworm [13]=trixie)
    # The machine's own mirror and proxy. Where apt names no mirror, debootstrap knows one.
    mirror=$(apt-get indextargets --format '$(REPO_URI)' 'Label: Debian' 'Created-By: Packages' | grep -m 1 ^http || true)
    eval "$(apt-config shell proxy Acquire::http::Proxy)"
    rm -rf "$system.new"
    if ! said=$(env ${proxy:+"http_proxy=$proxy"} debootstrap --variant=minbase --include=ca-certificates \
        --force-check-gpg "${names[$release]:-$release}" "$system.new" $mirror 2>&1); then
        rm -rf "$system.new"
        fail "Debian $release could not be made. Check the network and the free space. The last words were: ${said##*$'\n'}"
    fi
    # In some containers it is a link, and would be that to itself.
    [[ ! -L $system.new/proc ]] || { rm "$system.new/proc" && mkdir "$system.new/proc"; }
    mkdir "$system.new/project"
    apt-config dump --no-empty Acquire::http::Proxy >"$system.new/etc/apt/apt.conf.d/proxy"
    mv "$system.new" "$system"
fi
exec {making}>&-

cp -L /etc/resolv.conf /etc/hosts "$system/etc/"
mount -t proc proc "$system/proc"
mount --rbind /dev "$system/dev"
mount --rbind /sys "$system/sys"
mount --bind . "$system/project"
mount --bind "build/debian-$release" "$system/project/build"
# What is set for folders and languages of this system does not hold there.
unset "${!XDG_@}" "${!CCACHE_@}" "${!DBUS_@}" TMPDIR LANG LANGUAGE
export HOME=/root PATH=/usr/sbin:/usr/bin:/sbin:/bin LC_ALL=C.UTF-8
chroot "$system" /bin/bash -c 'cd /project && "$@"' - "$@"
exit
