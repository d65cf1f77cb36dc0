# What the scripts share: installing what is missing, and building.
source "$(dirname "${BASH_SOURCE[0]}")/serve.sh"

# The name of the program and of its package, which Debian 12 and 13 both have.
formatter=clang-format-19

# install_packages [PACKAGE...]: those of tools/packages, and these.
install_packages() {
    command -v dpkg-query >/dev/null ||
        { echo "nimbrel: not a Debian system; expecting the packages of tools/packages" >&2; return; }

    local wanted installed missing
    wanted=$(printf '%s\n' $(grep -v '^#' tools/packages) "$@" | sort -u)
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u)
    missing=$(comm -23 <(echo "$wanted") <(echo "$installed") | xargs)
    [ -n "$missing" ] || return 0

    local as_root=()
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "as root, run: apt-get install $missing"
        as_root=(sudo)
    fi
    echo "Installing $missing"
    mkdir -p build
    { "${as_root[@]}" apt-get update &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
            apt-get install -y --no-install-recommends $missing; } >build/install.log 2>&1 ||
        fail "could not install $missing (see build/install.log)"
}

# build TARGET...
build() {
    local tool
    for tool in g++ cmake ninja pkg-config python3 rsvg-convert; do
        command -v "$tool" >/dev/null || fail "$tool is missing (tools/packages lists what is needed)"
    done
    # A clone that was moved or copied brings along a build that still points to its old place.
    if [ ! -f build/build.ninja ] ||
        [ ! "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' build/CMakeCache.txt)" -ef . ]; then
        mkdir -p build
        cmake --fresh -B build -G Ninja >build/configure.log 2>&1 ||
            fail "$(grep -m1 -A1 -E 'not found|Could NOT|Error' build/configure.log | xargs -d '\n') (see build/configure.log)"
    fi
    cmake --build build --parallel "$(nproc)" --target "$@"
}
