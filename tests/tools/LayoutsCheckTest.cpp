// Every layout of the game can be made, with all its controls, fields and handlers.
#include <gtest/gtest.h>

#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Ui.h"

TEST(LayoutsCheck, AllOfThemStand) {
    engine::Application app({});
    auto& layouts = engine::Get<engine::Layouts>();
    auto& root = engine::Get<engine::Ui>().Root();
    // Stops here, as the checks below mean little without the game's styles.
    ASSERT_TRUE(layouts.FindBoard("paper")) << "the styles of the game were not found";
    for (const std::string& name : layouts.Names()) {
        if (layouts.IsClips(name)) {
            EXPECT_NO_THROW(layouts.Clips(name)) << name;
            continue;
        }
        try {
            layouts.Make(name, &root).Destroy();
            // One frame runs after each layout, so that errors which come up in the frame count
            // too.
            app.Frame();
        } catch (const engine::Error& error) {
            // The failure is noted and the loop goes on, so one run names all broken layouts.
            ADD_FAILURE() << error.what();
        }
    }
}
