# Installs what is missing and builds everything that is older than its sources. Used by ./play and ./check.
# After `source tools/setup.sh PRESET [TARGET...]`: $build is the folder of the build.

cd "$(dirname "${BASH_SOURCE[0]}")/.."
preset=${1:-dev}
build=build  # as in CMakePresets.json, which a fresh machine has no tool to read yet
[ "$preset" = dev ] || build=build-$preset

give_up() {
  echo "$1" >&2
  exit 1
}
grep -qF "\"name\": \"$preset\"" CMakePresets.json || give_up "There is no build named $preset, only dev, release and sanitize."
[ -z "${SUDO_USER:-}" ] || [ -O . ] || give_up "Start this without sudo. It asks for the password itself when packages are missing."
[ -w . ] || give_up "Nothing can be written into $PWD. Clone the game into a folder of your own."
[ ! -e "$build" ] || [ -O "$build" ] ||
  give_up "$PWD/$build belongs to $(stat -c %U "$build"). Remove it, or clone the game into a folder of your own."

install_packages() {
  local missing=() name
  while read -r name; do
    [ -n "$name" ] && [ "$(dpkg-query -W -f='${Status}' "$name" 2>/dev/null)" != "install ok installed" ] && missing+=("$name")
  done < <(sed 's/#.*//; s/[[:space:]]//g' packages.txt)
  [ ${#missing[@]} -eq 0 ] && return
  local by_hand="Packages are missing. Install them as root, then start this again:
  apt-get update
  apt-get install --no-install-recommends ${missing[*]}"
  local root=()
  if [ "$(id -u)" -ne 0 ]; then
    command -v sudo >/dev/null || give_up "$by_hand"
    root=(sudo)
  fi
  echo "Installing from Debian's packages: ${missing[*]}"
  # env: sudo hands on no variables, and a package's question would wait unseen
  "${root[@]}" apt-get update -qq &&
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null ||
    give_up "$by_hand"
}

install_packages
# A folder that was moved finds its files no more; a copy would go on building the original.
configured_in=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$build/CMakeCache.txt" 2>/dev/null) || true
if ! grep -qs 'CMAKE_CXX_COMPILER:.*clang' "$build/CMakeCache.txt" || [ ! "$configured_in" -ef . ]; then
  rm -f "$build/CMakeCache.txt" "$build/build.ninja"
fi
[ -f "$build/build.ninja" ] || configured=$(cmake --preset "$preset" 2>&1) || {
  echo "$configured"
  exit 1
}
quiet=()
[ -t 1 ] || quiet=(--quiet)  # a terminal shows the progress on one line; a log would get a thousand
NINJA_STATUS='[%p, %es] ' ninja -C "$build" "${quiet[@]}" "${@:2}"
