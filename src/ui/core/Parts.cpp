#include "ui/core/Parts.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "ui/core/ViewData.h"

namespace ui {

void PartGroup::FillParts(engine::Node& root) {
  m_root = &root;
  const auto* data = root.Get<ViewData>();
  const PartSource source{root, data ? &data->said : nullptr};
  m_missingButtons.clear();
  for (PartBase* part : m_parts) {
    part->Fill(source);
    const bool isLeftOut = source.said && source.said->Find(part->name);
    if (part->Kind() != PartKind::Button || part->IsThere() || isLeftOut) continue;
    engine::LogWarning(root.Name() + " has no " + part->name);
    m_missingButtons.push_back(part->name);
  }
}

engine::Node* PartSource::Find(const char* name) const {
  const engine::Json* place = said ? said->Find(name) : nullptr;
  const std::string_view wanted = place ? std::string_view(place->AsString()) : name;
  if (wanted.empty()) return nullptr;
  if (root.Name() == wanted) return &root;
  return wanted.find('/') == std::string_view::npos ? root.FindDeep(wanted) : root.Find(wanted);
}

float PartSource::Number(const char* name, float fallback) const {
  const engine::Json* value = said ? said->Find(name) : nullptr;
  return value ? float(value->AsDouble(fallback)) : fallback;
}

void PartBase::FailMissing() const {
  throw std::logic_error("the template has no " + std::string(name) + ", or it was destroyed");
}

}  // namespace ui
