#!/usr/bin/env bash
# Brings the sources of the libraries that the web build takes along, from the same archive as the system's packages, into
# the folder given. The system's own lists stay as they are.
#   cmake/web/fetch_sources.sh ~/.cache/trelvo-web-sources
set -e
export LC_ALL=C RES_OPTIONS=attempts:1  # its words are looked through, and a missing network is to show soon
PACKAGES="zlib libphysfs libsodium icu libogg libvorbis libwebp freetype harfbuzz libsdl2 libsdl2-image rapidjson"
mkdir -p "$1/lists/partial" "$1/cache/archives/partial"
cd "$1"
exec 8>lock
flock -n 8 || { echo "Waiting for another checkout that fetches them"; flock 8; }
[ -e complete ] && exit

apt-get indextargets --format 'deb-src $(SITE) $(RELEASE) $(COMPONENT) #$(ORIGIN)' 'Created-By: Packages' |
  grep -E '#(Debian|Ubuntu)$' | sort -u >sources.list
[ -s sources.list ] || { echo "apt has no lists yet: apt-get update brings them" >&2; exit 1; }
apt() { apt-get -o Dir::Etc::SourceList="$PWD/sources.list" -o Dir::Etc::SourceParts=- -o Dir::State::Lists="$PWD/lists" -o Dir::Cache="$PWD/cache" -o APT::Sandbox::User="$(id -un)" "$@"; }
fetch() { apt -o Acquire::Retries=0 update && apt source --download-only $PACKAGES; }
fetch || { sed -i '/-security /d' sources.list; fetch; }  # some mirrors have no sources of security updates
for package in *.dsc; do dpkg-source --no-check -x "$package"; done
touch complete
