/*
 * Sorts the stops once when built, so that Evaluate can walk them in order and mix the two around
 * a place. Before the first and after the last stop their own colours hold.
 */
#include "engine/motion/Gradient.h"

#include <algorithm>

#include "engine/base/JsonFields.h"

namespace engine {

Gradient::Gradient(std::vector<Stop> stops) : m_stops(std::move(stops)) {
  // Stable, so that two stops at one place keep their given order and make a hard edge.
  std::stable_sort(m_stops.begin(), m_stops.end(), [](const Stop& a, const Stop& b) { return a.at < b.at; });
}

Color Gradient::Evaluate(float at) const {
  if (m_stops.empty()) return {};
  if (at <= m_stops.front().at) return m_stops.front().color;
  for (size_t i = 1; i < m_stops.size(); ++i) {
    const Stop &from = m_stops[i - 1], &to = m_stops[i];
    // Two stops at one place never divide by zero here: a place before them was caught earlier,
    // and one at them goes on to the next.
    if (at < to.at) return Lerp(from.color, to.color, (at - from.at) / (to.at - from.at));
  }
  return m_stops.back().color;
}

void FromJson(const Json& json, Gradient& out, FieldLinks*) {
  std::vector<Gradient::Stop> stops;
  for (const Json& item : json.Items()) {
    if (item.Items().size() != 2) FailField(item, "a stop such as [0.5, \"#FFE08A\"] was expected");
    Gradient::Stop stop{};
    FromJson(item.Items()[0], stop.at);
    FromJson(item.Items()[1], stop.color);
    stops.push_back(stop);
  }
  if (!json.IsArray()) FailField(json, "a list of stops was expected");
  out = Gradient(std::move(stops));
}

Json ToJson(const Gradient& value) {
  Json::Array stops;
  for (const Gradient::Stop& stop : value.Stops()) stops.push_back(Json::Array{stop.at, ToJson(stop.color)});
  return stops;
}

}  // namespace engine
