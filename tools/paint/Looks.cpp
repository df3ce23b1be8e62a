/*
 * Turns entries of the sprite list into drawings by filling in the parameters of looks. Resolve
 * finds the look, puts the entry's values over the usual ones and lets Replaced swap each "$name".
 * AddLayers then reads the result and calls itself for looks among the layers, collecting all
 * layers in one flat list. Read has to come before Draw, since looks are found by name in m_looks.
 */
#include "paint/Looks.h"

#include "paint/Shape.h"

namespace pack {
namespace {

using engine::FailField;
using engine::Json;
using engine::JsonError;
using engine::Vec2;

constexpr int kDeepest = 8;                 // looks inside looks; more is a circle
constexpr const char* kPlainIcon = "icon";  // the look of an entry that is only a character

// The look's JSON with each "$name" replaced. Its own lines are taken away when the drawing belongs to an
// entry of another file.
Json Replaced(const Json& json, const Json& values, bool keepLines) {
  int line = keepLines ? json.Line() : 0;
  if (json.IsString()) {
    std::string text = json.AsString();
    // A text that is nothing but "$name" may become any JSON, such as a number or a list. Within a
    // longer text the value must be a text itself.
    if (text.size() > 1 && text[0] == '$' && text.find(' ') == std::string::npos) {
      const Json* value = values.Find(std::string_view(text).substr(1));
      if (!value) FailField(json, "\"with\" doesn't name " + text);
      return *value;
    }
    for (size_t at = 0; (at = text.find('$', at)) != std::string::npos;) {  // "$top 48%"
      size_t end = std::min(text.find(' ', at), text.size());
      const Json* value = values.Find(std::string_view(text).substr(at + 1, end - at - 1));
      if (!value || !value->IsString()) {
        FailField(json, "\"with\" has no text for " + text.substr(at, end - at));
      }
      text.replace(at, end - at, value->AsString());
      // Goes on behind the inserted text, so a "$" within a value isn't replaced in its turn.
      at += value->AsString().size();
    }
    return Json(std::move(text)).AtLine(line);
  }
  if (json.IsArray()) {
    Json::Array items;
    for (const Json& item : json.Items()) items.push_back(Replaced(item, values, keepLines));
    return Json(std::move(items)).AtLine(line);
  }
  if (json.IsObject()) {
    Json::Object members;
    for (const auto& [key, value] : json.Members()) {
      // The parameters have served their purpose by now, and AddLayers would refuse "with" as an
      // unknown key.
      if (key != "with") members.emplace_back(key, Replaced(value, values, keepLines));
    }
    return Json(std::move(members)).AtLine(line);
  }
  return Json(json).AtLine(line);
}

void CheckLayer(const Layer& layer, const Json& json) {
  // Equal means that both are given or neither is.
  if (layer.icon.empty() == layer.shape.empty()) FailField(json, "a layer needs an \"icon\" or a \"shape\"");
  if (!layer.shape.empty() && FindShape(layer.shape) == ShapeKind::None) {
    FailField(json["shape"], "\"" + layer.shape + "\" is not " + ShapeNames());
  }
  if (layer.toward != "down" && layer.toward != "right" && layer.toward != "out") {
    FailField(json["toward"], "\"toward\" must be down, right or out");
  }
  // Other shapes may come without points.
  size_t least = layer.shape == "polygon" ? 3 : layer.shape == "line" ? 2 : 0;
  if (layer.points.size() < least) {
    FailField(json, "a " + layer.shape + " needs " + std::to_string(least) + " points");
  }
  if (layer.corners < 2 || layer.corners > 200) FailField(json["corners"], "\"corners\" must be 2 to 200");
}

}  // namespace

void FromJson(const Json& json, Slice& out, engine::FieldLinks*) {
  if (json.IsNumber()) {
    float all = float(json.AsDouble());
    out = {all, all, all, all};
    return;
  }
  engine::Rect numbers;
  FromJson(json, numbers);
  // The rectangle is just a carrier for four numbers: its width and height hold the right and top
  // edges.
  out = {numbers.x, numbers.y, numbers.width, numbers.height};
}

Json ToJson(const Slice& slice) {
  return engine::ToJson(engine::Rect{slice.left, slice.bottom, slice.right, slice.top});
}

void Looks::Read(const Json& json, const std::string& file, Mistakes& mistakes) {
  // All looks are stored before any is checked, so a look may use one that stands further down. A
  // name that comes again replaces the earlier look.
  for (const auto& [name, look] : json.Members()) m_looks.insert_or_assign(name, look);
  for (const auto& [name, look] : json.Members()) {
    mistakes.Catch(file, [&, &name = name, &look = look] {
      if (!look.IsObject()) FailField(look, "a look must be an object");
      Drawing drawing;
      // The drawing is thrown away; drawing it up is the check. The look's own lines are kept
      // here, as mistakes belong to its file.
      AddLayers({Replaced(look, look["with"], true), 0, ""}, {}, 1, drawing, 0);
    });
  }
}

Drawing Looks::Draw(const Json& entry) const {
  Drawing drawing;
  AddLayers(Resolve(entry, false), {}, 1, drawing, 0);
  return drawing;
}

Looks::Resolved Looks::Resolve(const Json& entry, bool isLayer) const {
  if (entry.IsString()) {
    Json::Object members;
    // "🍓" alone is read as { "look": "icon", "icon": "🍓" }, with the entry's line on each part.
    members.emplace_back("look", Json(kPlainIcon).AtLine(entry.Line()));
    members.emplace_back("icon", entry);
    return Resolve(Json(std::move(members)).AtLine(entry.Line()), isLayer);
  }
  if (!entry.IsObject()) FailField(entry, "an icon or an object was expected");
  const Json* name = entry.Find("look");
  // Without a look the entry is the drawing, and its own lines are the right ones.
  if (!name) return {entry, 0, ""};
  auto at = m_looks.find(name->AsString());
  if (at == m_looks.end()) FailField(*name, "there is no look \"" + name->AsString() + "\"");
  // A copy of the usual values, so that what the entry sets doesn't reach other sprites.
  Json values = at->second["with"];
  for (const auto& [key, value] : entry.Members()) {
    // For a look among layers these two say where it goes, and AddLayers reads them from the
    // entry.
    if (key == "look" || (isLayer && (key == "at" || key == "scale"))) continue;
    // Only parameters that the look lists under "with" are taken, so a misspelt name is reported.
    if (!values.Find(key)) FailField(value, "the look \"" + at->first + "\" has no \"" + key + "\"");
    values.Set(key, value);
  }
  return {Replaced(at->second, values, false), entry.Line(), at->first};
}

void Looks::AddLayers(const Resolved& resolved, Vec2 at, float scale, Drawing& drawing, int depth) const {
  try {
    const Json& json = resolved.drawing;
    // Looks that use each other in a circle would otherwise go on until the stack is full.
    if (depth > kDeepest) FailField(json, "this look uses itself");
    // Each look reads its own size, slice and pivot. Those of the outermost go into the drawing,
    // while an inner look's size just serves its layers that have none.
    Drawing own;
    for (const auto& [key, value] : json.Members()) {
      if (key == "size") {
        FromJson(value, own.size);
        if (own.size.x < 1 || own.size.y < 1 || own.size.x > 2000 || own.size.y > 2000) {
          FailField(value, "\"size\" must lie between 1 and 2000");
        }
      } else if (key == "slice") {
        FromJson(value, own.slice);
      } else if (key == "pivot") {
        FromJson(value, own.pivot);
      } else if (key != "layers") {
        FailField(value, "\"" + key + "\" is not known here");
      }
    }
    if (own.slice.left + own.slice.right > own.size.x || own.slice.bottom + own.slice.top > own.size.y) {
      FailField(json["slice"], "the slices are wider than the sprite");
    }
    if (json["layers"].Items().empty()) FailField(json, "\"layers\" are missing");
    // Must come before the loop, as it would wipe out layers already added.
    if (depth == 0) drawing = own;
    for (const Json& item : json["layers"].Items()) {
      if (item.Find("look")) {
        Vec2 place;
        float size = 1;
        if (const Json* value = item.Find("at")) FromJson(*value, place);
        if (const Json* value = item.Find("scale")) engine::FromJson(*value, size);
        // Places and scales build on those outside. In a look at (10, 0) with scale 0.5, a look at
        // (38, -38) with scale 0.4 lands at (29, -19) with scale 0.2.
        AddLayers(Resolve(item, true), at + place * scale, scale * size, drawing, depth + 1);
        continue;
      }
      Layer layer;
      engine::FromJson(item, layer);
      CheckLayer(layer, item);
      // Comes before scaling, so a size taken over shrinks too: 120 at scale 0.4 gives 48.
      if (layer.size == Vec2()) layer.size = own.size;
      layer = Scaled(std::move(layer), scale);
      // Added after scaling because "at" already counts in the sprite's pixels.
      layer.at += at;
      drawing.layers.push_back(std::move(layer));
    }
  } catch (const JsonError& e) {
    // An error that knows its line passes unchanged. One without climbs through the nested calls
    // until one has an entry's line to give, and that one names its look.
    if (e.line > 0 || resolved.line == 0) throw;
    throw JsonError("", resolved.line, "look \"" + resolved.look + "\": " + e.reason);
  }
}

Layer Scaled(Layer layer, float factor) {
  for (Vec2* length : {&layer.at, &layer.size}) *length = *length * factor;
  for (float* length :
       {&layer.blur, &layer.radius, &layer.width, &layer.lines, &layer.edge.width, &layer.rim.width}) {
    *length *= factor;
  }
  for (Vec2& point : layer.points) point = point * factor;
  // A shadow's "flat" stays as it is, being a height in proportion to the width. Angles, colours
  // and alpha aren't lengths either.
  for (auto* shadows : {&layer.shadows, &layer.hollows}) {
    for (Shadow& shadow : *shadows) {
      shadow.at = shadow.at * factor;
      shadow.blur *= factor;
      shadow.grow *= factor;
    }
  }
  return layer;
}

}  // namespace pack
