# Sourced by play, check and bench: installs what is missing and builds the given targets.

cd "$(dirname "${BASH_SOURCE[0]}")/.."

fail()
{
    echo "$1" >&2
    exit 1
}

install_packages()
{
    local known missing
    known=$(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "$@" 2>/dev/null | sed -n 's/ installed$//p')
    missing=$(printf '%s\n' "$@" | grep -vxF "$known")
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
    # It is set up for one folder: in a moved or copied one it would build the old one's sources.
    [ -f "build/$preset/build.ninja" ] &&
        [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt")" -ef . ] ||
        cmake --fresh --preset "$preset" ||
        fail "The build could not be set up; the lines above say why."
    cmake --build --preset "$preset" --target "$@" || fail "The build failed; the first error above says where."
}

# shellcheck disable=SC2046
install_packages $(grep -v '^#' packages.txt)
