# What ./play and ./test share: installing what is missing, and building. Each says in one line what went wrong.

fail() {
  echo "${0##*/}: $1" >&2
  exit 1
}

# install_packages PART...: the packages that packages.txt lists under these headings. Asks dpkg first, which takes no time.
install_packages() {
  [ -e /etc/debian_version ] || fail "this needs Debian 12; elsewhere install what packages.txt lists and use CMake"
  local missing root="" log
  missing=$(awk -v parts=" $* " '
    FNR == NR { split($0, names, ", *"); for (i in names) { sub(/ .*/, "", names[i]); there[names[i]] } next }
    /^\[/ { wanted = index(parts, " " substr($1, 2, length($1) - 2) " ") }
    /^[a-z]/ && wanted && !($1 in there) { print $1 }
  ' <(dpkg-query -W -f '${db:Status-Status}, ${Package}, ${Provides}\n' | grep '^installed') packages.txt)
  [ "$missing" ] || return 0

  if [ "$(id -u)" != 0 ]; then
    command -v sudo >/dev/null || fail "needs root or sudo to install: ${missing//$'\n'/ }"
    root="sudo"
  fi
  log=$(mktemp)
  echo "Installing packages, which takes a minute or two:" $missing
  {
    $root apt-get -q -o Acquire::Retries=3 update &&
      $root env DEBIAN_FRONTEND=noninteractive apt-get -q -y --no-install-recommends \
        -o Acquire::Retries=3 -o DPkg::Lock::Timeout=300 install $missing
  } </dev/null >"$log" 2>&1 || fail "can't install packages: $(grep -m 1 '^E:' "$log" || tail -n 1 "$log") (all of it: $log)"
  rm "$log"
}

# build PRESET: everything that belongs to it, content included.
build() {
  local log=build/$1.log
  mkdir -p build
  echo "Building ($1)"
  cmake --preset "$1" >"$log" 2>&1 ||
    fail "$(awk 'told && /^[^ ]/ { exit } /^CMake Error/ { told = 1 } told' "$log" | tr -s '\n ' ' ')(all of it: $log)"
  cmake --build --preset "$1" || fail "the build fails; the first error stands above"
}
