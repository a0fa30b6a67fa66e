# Sourced by run, test and .ci/run: installs the Debian packages that a package list names and the machine
# lacks. Costs a fraction of a second when nothing is missing.

install_missing() {
    local package missing=()
    declare -A installed
    while read -r _ package; do installed[$package]=1; done < <(
        dpkg-query -W -f='${db:Status-Abbrev} ${Package}\n' $(cat "$@") 2>/dev/null | grep '^ii')
    for package in $(cat "$@"); do
        [ "${installed[$package]}" ] || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return 0
    local as_root=()
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || { echo "Missing packages, and no sudo to install them: ${missing[*]}" >&2; return 1; }
        as_root=(sudo)
    fi
    echo "Installing ${#missing[@]} missing packages" >&2
    "${as_root[@]}" apt-get update -qq >&2 &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2
}

# build PRESET TARGET...: configures once, then builds. Says nothing when there is nothing to build.
build() {
    local preset=$1; shift
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >&2 || return 1
    ninja -C "build/$preset" "$@" | sed -u '/no work to do\|Entering directory\|Re-checking globbed/d' >&2
    return "${PIPESTATUS[0]}"
}
