#pragma once
// content/looks.json: drawings with parameters. A sprite is then one line, and a style changes in one place.
//
//   "badge": { "with": { "icon": "❤️", "color": "#F0568A" },          all parameters, as they usually are
//              "size": [120, 120],
//              "layers": [ { "icon": "$icon" },
//                          { "look": "disc", "color": "$color", "at": [38, -38], "scale": 0.4 } ] }
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "paint/Layer.h"
#include "paint/Mistakes.h"

namespace pack {

// Edges that keep their size when a sprite is stretched. In content [left, bottom, right, top], or a number.
struct Slice {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Slice&) const = default;
};
void FromJson(const engine::Json& json, Slice& out, engine::FieldLinks* = nullptr);
engine::Json ToJson(const Slice& slice);

// A part of an SVG file, by its id; the whole file without one.
struct SvgPart {
  std::string id;
  uint64_t version = 0;                     // changes with all that is drawn there; 0 without a file
  std::shared_ptr<const std::string> text;  // only where it is to be painted (DrawingFolder.h)
  FIELDS(id, version)
};

// A sprite ready to be painted; lengths are in pixels of a page 1080 wide.
struct Drawing {
  engine::Vec2 size{120, 120};
  Slice slice;
  engine::Vec2 pivot{0.5f, 0.5f};
  std::vector<Layer> layers;
  SvgPart svg;  // in place of layers
  FIELDS(size, slice, pivot, layers, svg)
};

class Looks {
 public:
  // Checks each look by drawing up its usual values.
  void Read(const engine::Json& json, const std::string& file, Mistakes& mistakes);

  // What an entry of the sprite list stands for: an icon alone ("🍓"), { "look": ..., parameters }, or a
  // drawing of its own. Throws JsonError with the entry's line.
  Drawing Draw(const engine::Json& entry) const;

 private:
  struct Resolved {
    engine::Json drawing;
    int line;  // 0 when the drawing's own lines count
    std::string look;
  };
  // Of an entry all members are parameters; of a look among another's layers, "at" and "scale" say where.
  Resolved Resolve(const engine::Json& entry, bool isLayer) const;
  void AddLayers(const Resolved& resolved, engine::Vec2 at, float scale, Drawing& drawing, int depth) const;

  std::map<std::string, engine::Json> m_looks;
};

// All lengths of a layer times `factor`.
Layer Scaled(Layer layer, float factor);

}  // namespace pack
