#pragma once
// A page with music of its own; as it goes, that of the place comes back.
//
//   "PageMusic": { "id": 885 }      in AudiosTable
#include "engine/base/JsonFields.h"
#include "engine/scene/Component.h"

namespace ui {

class PageMusic : public engine::Component {
 public:
  int id = 0;
  FIELDS(id)

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace ui
