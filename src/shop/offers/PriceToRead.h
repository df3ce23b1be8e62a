#pragma once
// On a page that puts a price where something free has just been taken: nobody buys by a hasty tap.
#include "engine/loop/Time.h"

namespace shop {

class PriceToRead {
 public:
  void Comes() { m_cameAt = engine::Time::Scaled(); }
  bool IsRead() const {
    constexpr double kToRead = 1;  // seconds
    return m_cameAt < 0 || engine::Time::Scaled() - m_cameAt > kToRead;
  }

 private:
  double m_cameAt = -1;
};

}  // namespace shop
