#pragma once
// Marks the cell that something flies to, and bursts when it lands there. Whoever lets it fly takes the
// marker from the interface's pool, tells it the cell and shows it; event::OnSquareBang then names the cell.
#include "assets/ResourcePool.h"
#include "engine/base/Fields.h"

namespace board {

class SquareBangBehaviour final : public assets::AssetBehaviour {
 public:
  engine::Ref<engine::Node> m_Eff_Show, m_Eff_Bang;  // while it waits; from the landing on
  MEMBER_FIELDS(Eff_Show, Eff_Bang)

  void OnInitData(int targetGuid) { m_CurrentGuid = targetGuid; }
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void OnSquareBang(int guid);
  void Show(bool hasBurst);
  int m_CurrentGuid = -1;
};

}  // namespace board
