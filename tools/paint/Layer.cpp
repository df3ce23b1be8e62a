/*
 * Reads a fill from one colour or a list, writes it back, and gives its colour at any height.
 * FromJson leaves each stop with a place from 0 to 1 in rising order, and Fill::At relies on that
 * order.
 */
#include "paint/Layer.h"

#include <algorithm>
#include <cstdlib>

namespace pack {
namespace {

using engine::FailField;
using engine::Json;

// "#A8EE62 48%"; the place is below 0 when it isn't given.
Fill::Stop ReadStop(const Json& json) {
  const std::string& text = json.AsString();
  size_t space = text.find(' ');
  Fill::Stop stop{{}, -1};
  try {
    engine::FromJson(Json(text.substr(0, space)), stop.color);
    if (space == std::string::npos) return stop;
    char* end = nullptr;
    stop.at = std::strtof(text.c_str() + space, &end) / 100;
    // The number has to be followed by "%" and nothing else.
    if (std::string_view(end) == "%" && stop.at >= 0 && stop.at <= 1) return stop;
  } catch (const engine::JsonError&) {}
  // Errors from reading the colour end up here too, so that they are reported at the entry itself.
  FailField(json, "a colour such as \"#A8EE62\" or \"#A8EE62 48%\" was expected");
}

}  // namespace

void FromJson(const Json& json, Fill& out, engine::FieldLinks*) {
  out.stops.clear();
  if (json.IsArray()) {
    for (const Json& item : json.Items()) out.stops.push_back(ReadStop(item));
    if (out.stops.empty()) FailField(json, "at least one colour was expected");
  } else {
    out.stops.push_back(ReadStop(json));
  }
  // Colours without a place lie evenly between those that have one.
  auto& stops = out.stops;
  if (stops.front().at < 0) stops.front().at = 0;
  if (stops.back().at < 0) stops.back().at = 1;
  for (size_t i = 1, last = 0; i < stops.size(); ++i) {
    if (stops[i].at < 0) continue;
    if (stops[i].at < stops[last].at) FailField(json, "the colours' places must rise");
    for (size_t k = last + 1; k < i; ++k) {
      // With places 0, none, none and 0.9, the two between get 0.3 and 0.6.
      stops[k].at = engine::Lerp(stops[last].at, stops[i].at, float(k - last) / float(i - last));
    }
    last = i;
  }
}

Json ToJson(const Fill& fill) {
  Json::Array stops;
  for (const Fill::Stop& stop : fill.stops) {
    stops.push_back(engine::ToJson(stop.color).AsString() + " " + std::to_string(stop.at * 100) + "%");
  }
  return stops;
}

engine::Color Fill::At(float t) const {
  if (stops.empty()) return {0, 0, 0, 0};
  if (t <= stops.front().at) return stops.front().color;
  for (size_t i = 1; i < stops.size(); ++i) {
    // Two colours at one place make a hard edge: exactly there the earlier shows, and beyond it
    // the later takes over.
    if (t > stops[i].at) continue;
    float length = stops[i].at - stops[i - 1].at;
    return Lerp(stops[i - 1].color, stops[i].color, length > 0 ? (t - stops[i - 1].at) / length : 1);
  }
  return stops.back().color;
}

}  // namespace pack
