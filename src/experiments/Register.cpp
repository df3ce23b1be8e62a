/*
 * Hands core::Registration a function that adds ExperimentTopics to the given answers.
 */
#include "core/Answers.h"
#include "experiments/ExperimentTopics.h"

namespace experiments {

const core::Registration<core::Answers> s_answers([](core::Answers& answers) {
  answers.Add<ExperimentTopics>();
});

}  // namespace experiments
