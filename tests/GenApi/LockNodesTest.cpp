/*
 * Asks nodes which features have to change before they can be unlocked. The answer starts at the
 * node named by pIsLocked and follows values and invalidators until it arrives at features that a
 * user can reach from the Root category. The small description has one feature for each kind of
 * path, including a circle and a reference to a node that doesn't exist. A second description,
 * built in a loop, makes the path very long.
 */
#include <tests/GenApi/Fixture.h>

using Names = std::vector<std::string>;

namespace {

/// Features that are locked in different ways: by another feature, by a hidden node, through invalidators, in a circle.
const std::string elements = R"(
<Category Name="Root"><pFeature>Free</pFeature><pFeature>ByFeature</pFeature><pFeature>ByHidden</pFeature>
  <pFeature>ByList</pFeature><pFeature>ByCircle</pFeature><pFeature>ByNobody</pFeature><pFeature>ByMissing</pFeature>
  <pFeature>Streaming</pFeature><pFeature>Mode</pFeature><pFeature>UserSetLoad</pFeature></Category>
<Integer Name="Free"><Value>0</Value></Integer>
<Integer Name="Streaming"><Value>0</Value></Integer>
<Integer Name="Mode"><pValue>ModeValue</pValue></Integer>
<Integer Name="UserSetLoad"><pValue>ModeValue</pValue></Integer>
<Integer Name="ModeValue"><Value>0</Value></Integer>
<Integer Name="ByFeature"><pIsLocked>Streaming</pIsLocked><Value>0</Value></Integer>
<Integer Name="ByHidden"><pIsLocked>ModeValue</pIsLocked><Value>0</Value></Integer>
<Integer Name="ByList"><pIsLocked>Formula</pIsLocked><Value>0</Value></Integer>
<Integer Name="Formula"><pInvalidator>Streaming</pInvalidator><pInvalidator>ModeValue</pInvalidator><Value>0</Value></Integer>
<Integer Name="ByCircle"><pIsLocked>Round</pIsLocked><Value>0</Value></Integer>
<Integer Name="Round"><pInvalidator>About</pInvalidator><Value>0</Value></Integer>
<Integer Name="About"><pInvalidator>Round</pInvalidator><pInvalidator>Streaming</pInvalidator><Value>0</Value></Integer>
<Integer Name="ByNobody"><pIsLocked>Nobody</pIsLocked><Value>0</Value></Integer>
<Integer Name="ByMissing"><pIsLocked>Lost</pIsLocked><Value>0</Value></Integer>
<Integer Name="Lost"><pInvalidator>Nowhere</pInvalidator><Value>0</Value></Integer>
)";

} // namespace

TEST(LockNodes, AreTheFeaturesBehindTheLock)
{
    Camera camera(elements);
    const struct
    {
        const char* locked;
        Names features;
    } cases[] = {
        {"Free", {}},
        {"ByFeature", {"Streaming"}},
        {"ByHidden", {"Mode"}}, // loading a user set changes it as well, but unlocks nothing
        {"ByList", {"Mode", "Streaming"}},
        {"ByCircle", {"Streaming"}},
        {"ByNobody", {}},
    };
    for (const auto& expected : cases) {
        // The list starts with two entries to show that the result replaces them: for Free it has
        // to come back empty.
        node_vector nodes(2);
        camera.Get<INode>(expected.locked).GetLockNodes(nodes);
        // ByCircle leads from Round to About and back to Round. The search has to notice that it
        // has been there and still find Streaming, the other invalidator of About.
        EXPECT_EQ(NamesOf(nodes), expected.features) << expected.locked;
    }
    node_vector nodes;
    // Lost names an invalidator that isn't described. That is reported as an error and not passed
    // over as if nothing were locked.
    ExpectFailure(VEXMORA_ERR_GENICAM_LOGICAL, "NULL pointer", [&] { camera.Get<INode>("ByMissing").GetLockNodes(nodes); });
}

TEST(LockNodes, DeepDescriptionsDontExhaustTheStack)
{
    std::string chain = R"(<Integer Name="Locked"><pIsLocked>N0</pIsLocked><Value>0</Value></Integer>
        <Category Name="Root"><pFeature>End</pFeature></Category><Integer Name="End"><Value>0</Value></Integer>)";
    // Enough nodes in a row that a search calling itself once per node would be likely to run out
    // of stack.
    const int depth = 20000;
    for (int i = 0; i < depth; ++i) {
        // The last node, N19999, points to End, the only feature in Root and so the only one in
        // the result.
        const std::string next = i + 1 < depth ? "N" + std::to_string(i + 1) : "End";
        chain +=
            "<Integer Name=\"N" + std::to_string(i) + "\"><pInvalidator>" + next + "</pInvalidator><Value>0</Value></Integer>";
    }
    Camera camera(chain);
    node_vector nodes;
    camera.Get<INode>("Locked").GetLockNodes(nodes);
    EXPECT_EQ(NamesOf(nodes), Names{"End"});
}
