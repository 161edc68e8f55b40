/*
 * Checks the tools that pick out a figure's parts and animators by material. One test uses a
 * complete figure and sends keys through the input, the other builds a bare rig whose part names
 * decide which material a part gets. Effects and clips are compared after a frame has run.
 */
#include <gtest/gtest.h>

#include "engine/art/Artwork.h"
#include "engine/art/PuppetEffect.h"
#include "engine/core/Application.h"
#include "engine/window/Input.h"
#include "ui/toolkit/looks/MaterialPropertiesController.h"
#include "ui/toolkit/looks/PlayerArtTool.h"
#include "ui/toolkit/looks/SelectByMaterial.h"

namespace {

using namespace engine;

class RigToolsTest : public testing::Test {
protected:
    Application m_Application{{}};
};

TEST_F(RigToolsTest, DrivesTheEffectsOfOneMaterial) {
    // Has to come before the figure is created, since the figure is expected to carry the tool
    // from the start.
    toolkit::SelectByMaterial::PutOnFigures();
    Object& figure = Puppet::Create("imp");
    auto& tool = *figure.Get<toolkit::SelectByMaterial>();
    m_Application.Frame();
    ASSERT_EQ(tool.GetAnimators().size(), 1u);
    Animator& effect = *tool.GetAnimators()[0];
    EXPECT_EQ(&effect, figure.Find("UnitRoot/Effect")->Get<Animator>());

    tool.PlayBoolAnim("hologram", true);
    m_Application.Frame();
    EXPECT_EQ(effect.Current().name, "hologram");

    // Two keys at once: only the first of them in their fixed order acts.
    auto& input = Get<Input>();
    input.PressKey(Key::LeftControl);
    input.PressKey(Key::D);
    input.PressKey(Key::H);
    m_Application.Frame();
    m_Application.Frame();
    EXPECT_EQ(effect.Current().name, "hit");

    // No part uses this new material, so selecting again must empty the list rather than keep the
    // earlier animators.
    tool.targetMaterial = std::make_shared<Material>();
    tool.SelectObjectsWithMaterial();
    EXPECT_TRUE(tool.GetAnimators().empty());
}

TEST_F(RigToolsTest, GivesBodyAndShadowTheirMaterials) {
    Object& rig = Object::Create("Rig");
    const auto add = [&](const char* name) {
        auto& part = Object::Create(name, &rig).Add<PuppetPart>(Slot::Body);
        part.material = std::make_shared<Material>(Effect::Plain, name);
        return &part;
    };
    PuppetPart *body = add("Body"), *shadow = add("Body_Shadow"), *arm = add("Arm");
    PuppetPart* hidden = add("Hidden");
    hidden->Owner().SetActive(false);

    Animator& animator = rig.Add<Animator>(Get<Artwork>().Clips());
    // Materials are shared out as the tool is added, so the parts, and the switching off of
    // Hidden, must come first.
    auto& tool = rig.Add<toolkit::PlayerArtTool>(&animator);
    EXPECT_EQ(arm->material, body->material);
    EXPECT_NE(shadow->material, body->material);
    EXPECT_EQ(hidden->material->name, "Hidden") << "resting parts are left alone";

    const auto other = std::make_shared<Material>();
    tool.SetShadowMaterial(other);
    EXPECT_EQ(shadow->material, other);
    EXPECT_NE(body->material, other);

    tool.InitAnimPair();
    tool.PlayAnimation("ATT");
    m_Application.Frame();
    EXPECT_EQ(animator.Current().name, "2_Attack_Normal");

    auto& list = rig.Add<toolkit::MaterialPropertiesController>();
    list.RefreshProperties();
    // Unlike the tool above, this list takes in the resting part too. The order is that in which
    // the parts were added.
    EXPECT_EQ(list.renderers, (std::vector<PuppetPart*>{body, shadow, arm, hidden}));
}

}  // namespace
