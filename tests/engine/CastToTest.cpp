/*
 * Checks that engine::CastTo agrees with dynamic_cast over a hundred generated classes, for a
 * second base, the exact class and one that doesn't match.
 */
#include "engine/core/CastTo.h"

#include <gtest/gtest.h>

#include <utility>

namespace {

struct Thing {
    virtual ~Thing() = default;
};
struct Named {
    virtual ~Named() = default;
};
/// Every other one is named, by way of a second base, which lies elsewhere in it.
template <int Number>
struct Kind : Thing {};
// Even numbers land here, so Kind<0> is also a Named while a cast of Kind<1> to Named must give
// null.
template <int Number>
requires(Number % 2 == 0) struct Kind<Number> : Thing, Named {
};

}  // namespace

TEST(CastToTest, ManyClassesAreToldApart) {
    const auto check = []<int... Numbers>(std::integer_sequence<int, Numbers...>) {
        const auto one = []<int Number>(Kind<Number> thing) {
            Thing* const seen = &thing;
            EXPECT_EQ(engine::CastTo<Named>(seen), dynamic_cast<Named*>(seen)) << Number;
            EXPECT_EQ(engine::CastTo<Kind<Number>>(seen), &thing) << Number;
            EXPECT_EQ(engine::CastTo<Kind<Number + 1>>(seen), nullptr) << Number;
        };
        (one(Kind<Numbers>()), ...);
    };
    // The second round asks the same again, so answers must not depend on being the first.
    for (int i = 0; i < 2; ++i) check(std::make_integer_sequence<int, 100>());
    EXPECT_EQ(engine::CastTo<Named>(static_cast<Thing*>(nullptr)), nullptr);
}
