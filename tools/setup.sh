# Sourced by play, check and bench: installs what is missing and builds the given targets.

cd "$(dirname "${BASH_SOURCE[0]}")/.."

fail()
{
    echo "$1" >&2
    exit 1
}

install_packages()
{
    local package missing
    missing=$(for package in "$@"; do
        dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || echo "$package"
    done)
    [ -n "$missing" ] || return 0

    echo "Installing packages:" $missing
    local root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null ||
            fail "Only root can do that. As root, run: apt-get update && apt-get install --no-install-recommends ${missing//$'\n'/ }"
        root=(sudo)
    fi
    # shellcheck disable=SC2086
    "${root[@]}" apt-get update -q &&
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing ||
        fail "The packages above could not be installed. Install them by hand, then run this command again."
}

# build PRESET TARGET..., as in CMakePresets.json
build()
{
    local preset=$1
    shift
    [ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" ||
        fail "The build could not be set up; the lines above say why."
    cmake --build --preset "$preset" --target "$@" || fail "The build failed; the first error above says where."
}

# shellcheck disable=SC2046
install_packages $(grep -v '^#' packages.txt)
