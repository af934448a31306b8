#!/usr/bin/env bash
# Makes docs/screens.jpg, the strip in the README, anew from pictures that the tests take.
set -euo pipefail
cd "$(dirname "$0")/.."
source scripts/common.sh
install_missing imagemagick

KELBRIN_PICTURES=$PWD/build/strip
export KELBRIN_PICTURES
rm -rf "$KELBRIN_PICTURES"

./test walk 'Walk.*/Plain'
./test product/page 'PageLook.InEnglish*'
./test checkout/page '*PlaceOrderLook.*/0'
./test orders '*OrderPictures.*/2'

screens=(walk-Plain-home walk-Plain-categories en-1017-a place-order-en-GB-1 list-ar-AR)
files=("${screens[@]/#/$KELBRIN_PICTURES/}")
convert "${files[@]/%/.png}" -resize 300x -bordercolor '#cccccc' -border 1 -bordercolor white -border 6 +append \
    -strip -sampling-factor 1x1 -quality 88 docs/screens.jpg
