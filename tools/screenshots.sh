#!/bin/sh
# Takes the pictures of docs/pictures anew. Needs build/bin/screenshots, the packed art, and ImageMagick (apt install imagemagick).
set -eu
cd "$(dirname "$0")/.."
large=$(mktemp -d)
trap 'rm -r "$large"' EXIT
(cd build && bin/screenshots "$large" >/dev/null)
mkdir -p docs/pictures
for name in title sect disciple draw fight map; do
  convert "$large/$name.png" -alpha off -resize 540x -dither FloydSteinberg -colors 256 -strip -quality 95 "PNG8:docs/pictures/$name.png"
done
