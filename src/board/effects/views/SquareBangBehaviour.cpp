/*
 * Shows one of two nodes, waiting or burst, and listens for the landing only while enabled.
 */
#include "board/effects/views/SquareBangBehaviour.h"

#include "board/map/BoardEvents.h"

namespace board {

using engine::On;

void SquareBangBehaviour::OnEnabled() {
  // A marker used again may still be in its burst state.
  Show(false);
  core::EventDispatcher::AddListener(event::OnSquareBang, On<&SquareBangBehaviour::OnSquareBang>(this));
}

void SquareBangBehaviour::OnDisabled() {
  core::EventDispatcher::RemoveListener(event::OnSquareBang, On<&SquareBangBehaviour::OnSquareBang>(this));
}

void SquareBangBehaviour::OnSquareBang(int guid) {
  // Every enabled marker hears the event, so each compares the cell with its own.
  if (guid == m_CurrentGuid) Show(true);
}

void SquareBangBehaviour::Show(bool hasBurst) {
  if (m_Eff_Show) m_Eff_Show->SetActive(!hasBurst);
  if (m_Eff_Bang) m_Eff_Bang->SetActive(hasBurst);
}

}  // namespace board
