#pragma once
// Who has the answers that others ask for (core/ServiceBase.h) hands them in, in the Register.cpp of its folder:
//
//   struct ForCore : core::GameServices {
//     int MaxLevel() override { return player::User::Instance().MaxLevel; }
//   };
//   const core::Registration<core::Answers> s_answers([](core::Answers& answers) { answers.Add<ForCore>(); });
#include "core/Registration.h"

namespace core {

class Answers {
 public:
  template <class Services>
  void Add() {
    static Services services;
    Services::SetCurrent(&services);
  }
};

// Once, before anybody asks.
inline void ConnectServices() {
  Answers answers;
  Registration<Answers>::FillAll(answers);
}

}  // namespace core
