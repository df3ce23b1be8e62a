#pragma once
// Sprites drawn by hand: the SVG files of content/drawings/, made with any editor.
//
//   <svg viewBox="0 0 116 116">                 in pixels of a page 1080 wide; a cell is 116 wide
//     <defs> gradients, and shapes that several sprites <use> </defs>
//     <g id="element_crate_a"> ... </g>         each named group of the first level is a sprite, drawn alone
//     <g id="element_crate_b"> ... </g>         in the same frame: stages lie exactly on each other
//   </svg>
//
// data-slice="40 30 40 30" on a group are its left, lower, right and upper borders, which keep their size
// when it is stretched. A file without such groups is one sprite of the file's name. <image href="1f353.webp"
// .../> shows an icon by the numbers of its character, "blue.webp" a sign of content/signs/, "area_owl.svg" all of another drawing;
// other pictures aren't read. <defs data-from="card_figures"/> brings all that is drawn there, to be used in parts.
// Letters are drawn as paths.
#include <functional>
#include <string>
#include <vector>

#include "paint/Icons.h"
#include "paint/Looks.h"

namespace pack {

struct NamedDrawing {
  std::string name;
  Drawing drawing;
  FIELDS(name, drawing)
};

std::string Base64(const std::string& bytes);  // as texts hold pictures

// The text of another drawing by its name; throws when there is none.
using FindDrawing = std::function<std::string(const std::string& name)>;

// Throws std::runtime_error when the file can't be drawn. May be called from several threads.
std::vector<NamedDrawing> ReadDrawings(const std::string& svg, const std::string& fileName,
                                       Icons& icons, const FindDrawing& findDrawing);
// What it takes from elsewhere: other drawings, and icons by their numbers.
struct Borrowed {
  std::vector<std::string> drawings, icons;
};
Borrowed FindBorrowed(const std::string& svg);

// One group, or the whole file, on a page of that size; but only where there is something, as most parts of a place are
// small, and its page is large. May be called from several threads.
struct PlacedCanvas {
  Canvas canvas;
  int left = 0, top = 0;
};
PlacedCanvas DrawSvg(const SvgPart& part, int width, int height);

}  // namespace pack
