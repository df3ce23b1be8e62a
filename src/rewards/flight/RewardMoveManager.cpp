/*
 * Holds the flights under way and adds up what they have landed. StartMove lists a flight before
 * starting it, since a flight that ends at once calls OnFlightEnd, which takes it off the list and
 * tells when nothing is left.
 */
#include "rewards/flight/RewardMoveManager.h"

#include "rewards/flight/RewardFlight.h"
#include "ui/core/GUIManager.h"

namespace rewards {

RewardMoveManager::RewardMoveManager() = default;
RewardMoveManager::~RewardMoveManager() = default;

void RewardMoveManager::StartMove(OneRewardMoveData flight) {
  m_flights.push_back(std::make_shared<RewardFlight>(std::move(flight)));
  // A pointer of its own keeps the flight alive if it leaves m_flights during Start.
  std::shared_ptr<RewardFlight>(m_flights.back())->Start();
}

engine::Task<> RewardMoveManager::StartMoveOneByOne(std::vector<OneRewardMoveData> flights, Started started) {
  constexpr float kInterval = 0.05f;
  // Shared with the EndActions, each of which counts down once. An empty list starts at 0 and so
  // is done at once.
  const auto left = std::make_shared<size_t>(flights.size());  // that have not landed
  for (size_t i = flights.size(); i-- > 0;) {
    auto end = std::move(flights[i].EndAction);
    flights[i].EndAction = [left, end = std::move(end)] {
      --*left;
      if (end) end();
    };
    StartMove(std::move(flights[i]));
    if (started) started(i);
    if (i > 0) co_await engine::Seconds(kInterval);
  }
  auto haveLanded = [left] { return *left == 0; };
  co_await engine::Until(haveLanded);
}

engine::Node* RewardMoveManager::MoveCanvas() {
  engine::Node* top = ui::GUIManager::Instance().CanvasOf(ui::ENGUILayer::Top);
  engine::Node* canvas = top ? top->Find("MoveCanvas") : nullptr;
  return canvas ? canvas : top;
}

void RewardMoveManager::OnStopAllMove() {
  // A copy, as flights that stop are erased from m_flights.
  for (const auto& flight : std::vector(m_flights)) flight->Stop();
}

int RewardMoveManager::LandedOf(ItemType type) const {
  int landed = 0;
  for (const auto& flight : m_flights) landed += flight->LandedOf(type);
  return landed;
}

void RewardMoveManager::OnFlightEnd(const RewardFlight* flight) {
  std::erase_if(m_flights, [&](const auto& each) { return each.get() == flight; });
  if (m_flights.empty()) core::EventDispatcher::Notify(event::AllRewardArrive);
}

}  // namespace rewards
