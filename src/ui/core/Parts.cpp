/*
 * Ties declared parts to the nodes of a template. Construction lists them through PartNames::Add;
 * FillParts then lets each one look itself up in a PartSource, which asks the root's ViewData
 * first and falls back on the declared name.
 */
#include "ui/core/Parts.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "ui/core/ViewData.h"

namespace ui {

void PartNames::Add(PartGroup& group, std::string_view& names, PartBase& part) {
  // The name stays a view into the literal that the macro wrote. Two more characters are skipped
  // for the comma and the space; min keeps the last name from running past the end.
  part.name = names.substr(0, names.find(','));
  names.remove_prefix(std::min(names.size(), part.name.size() + 2));
  group.m_parts.push_back(&part);
}

void PartGroup::FillParts(engine::Node& root) {
  m_root = &root;
  const auto* data = root.Get<ViewData>();
  const PartSource source{root, data ? &data->said : nullptr};
  m_missingParts.clear();
  for (PartBase* part : m_parts) {
    part->Fill(source);
    if (part->IsThere() || m_mayLackParts || source.LeavesOut(part->name)) continue;
    engine::LogWarning(root.Name() + " has no " + std::string(part->name));
    m_missingParts.push_back(root.Name() + "/" + std::string(part->name));
  }
}

std::vector<std::string> PartGroup::MissingParts() const {
  std::vector<std::string> missing = m_missingParts;
  for (const PartBase* part : m_parts) {
    for (std::string& name : part->MissingParts()) missing.push_back(std::move(name));
  }
  return missing;
}

engine::Node* PartSource::Find(std::string_view name) const {
  const engine::Json* place = said ? said->Find(name) : nullptr;
  // With "PriceText": "PayBtn" in the View, a search for PriceText looks for PayBtn.
  const std::string_view wanted = place ? std::string_view(place->AsString()) : name;
  if (wanted.empty()) return nullptr;
  if (root.Name() == wanted) return &root;
  // A name with a slash is a path from the root.
  return wanted.find('/') == std::string_view::npos ? root.FindDeep(wanted) : root.Find(wanted);
}

float PartSource::Number(std::string_view name, float fallback) const {
  const engine::Json* value = said ? said->Find(name) : nullptr;
  return value ? float(value->AsDouble(fallback)) : fallback;
}

bool PartSource::LeavesOut(std::string_view name) const {
  const engine::Json* place = said ? said->Find(name) : nullptr;
  // Only an empty string counts; a name that the View doesn't mention is still reported when
  // missing.
  return place && place->IsString() && place->AsString().empty();
}

void PartBase::FailMissing() const {
  throw std::logic_error("the template has no " + std::string(name) + ", or it was destroyed");
}

}  // namespace ui
