/*
 * Builds the toy soldiers and the first-person arms as trees of named objects with meshes, and
 * adds the components that move them. A table of rounded boxes describes the meshes, and
 * FigureBuilder looks parts up in it while it creates the objects. Hands hang below the grip and
 * feet below the figure, not below forearms and shins; the limbs that the builder returns let
 * Reach bend the arms and legs towards them. AddRagdoll and PoseHands find parts by name, so the
 * figure must be built first.
 */
#include "platform/animation/Soldier.h"

#include "core/math/QuaternionUtility.h"
#include "platform/animation/FigureParts.h"
#include "platform/animation/Solvers.h"

namespace platform {

namespace {

// Mirrors the boxes in the plane x = 0, which turns a right hand into a left one. Mirroring keeps
// turns about x and reverses those about y and z, so a box at x = -0.042 with the turn {20, 0, 0}
// moves to 0.042 and keeps its turn.
std::vector<RoundedBox> Mirrored(std::vector<RoundedBox> boxes) {
    for (RoundedBox& box : boxes) {
        box.center.setX(-box.center.x());
        box.turn = {box.turn.x(), -box.turn.y(), -box.turn.z()};
    }
    return boxes;
}

// The glove's boxes share one material and are told apart by brightness. A box that gives none,
// such as the pad, keeps the default.
constexpr float GloveBack = 0.74f; // brightness relative to the glove's pad
constexpr float GloveGroove = 0.5f;
constexpr float GloveFinger = 0.84f;

/// Builds the right hand of the first-person view, closed around an upright handle. The back of the hand, with the
/// glove's pad, is on the outer side. The knuckles are in front.
std::vector<RoundedBox> Fist() {
    std::vector<RoundedBox> fist{
        {{0.01f, -0.006f, -0.024f}, {0.104f, 0.132f, 0.084f}, 0.75f, 3, 1, {}, GloveBack},
        {{0, -0.007f, 0.018f}, {0.098f, 0.118f, 0.078f}, 0.6f, 3, 1, {}, GloveGroove},
        {{0.06f, -0.006f, -0.022f}, {0.018f, 0.094f, 0.054f}, 0.45f, 3},
        {{-0.03f, 0.036f, -0.034f}, {0.058f, 0.056f, 0.062f}, 0.9f, 3, 1, {}, GloveBack},
        {{-0.042f, 0.046f, 0.006f}, {0.042f, 0.042f, 0.098f}, 0.9f, 3, 1, {20, 0, 0}, GloveFinger}};
    // The fingers are 0.029 apart from top to bottom. Their boxes are 0.031 high, so neighbours
    // overlap slightly and leave no gap.
    for (const float height : {0.037f, 0.008f, -0.021f, -0.05f}) {
        const float in = height < -0.04f ? 0.006f : 0; // the little finger is shorter
        fist.push_back({{0, height, 0.022f - in}, {0.112f - in, 0.031f, 0.088f}, 0.5f, 3, 1, {}, GloveFinger});
    }
    return fist;
}

/// Builds the left hand of the first-person view, which supports a gun from below. The thumb is on the left of the gun,
/// the fingers are on the right.
std::vector<RoundedBox> OpenHand() {
    std::vector<RoundedBox> hand{
        {{0.004f, -0.012f, 0}, {0.095f, 0.04f, 0.13f}, 0.7f, 3, 1, {}, GloveBack},
        {{0.062f, 0.022f, 0.003f}, {0.028f, 0.08f, 0.112f}, 0.6f, 3, 1, {}, GloveGroove},
        {{-0.046f, 0.02f, -0.016f}, {0.034f, 0.06f, 0.042f}, 0.9f, 3, 1, {}, GloveBack},
        {{-0.046f, 0.045f, 0.016f}, {0.03f, 0.032f, 0.07f}, 0.9f, 3, 1, {-14, 0, 0}, GloveFinger}};
    // Each finger is an L of two boxes, one upright on the right of the gun and one lying flat
    // below it. The spacing of 0.03 is just under their depth of 0.031, so there are no gaps here
    // either.
    for (const float along : {-0.042f, -0.012f, 0.018f, 0.048f}) {
        hand.push_back({{0.066f, 0.026f, along}, {0.034f, 0.084f, 0.031f}, 0.6f, 3, 1, {}, GloveFinger});
        hand.push_back({{0.03f, -0.012f, along}, {0.09f, 0.038f, 0.031f}, 0.6f, 3, 1, {}, GloveFinger});
    }
    return hand;
}

/// The meshes of all parts, relative to their joints.
const FigureParts::Row SoldierLooks[] = {
    {"Head",
     {{FigureMaterial::Skin, {{{0, 0.2f, 0.015f}, {0.42f, 0.42f, 0.41f}, 0.9f, 4, 0.95f}}},
      {FigureMaterial::Uniform,
       {{{0, 0.335f, -0.025f}, {0.53f, 0.36f, 0.55f}, 0.92f, 4, 0.84f},
        {{0, 0.25f, 0}, {0.565f, 0.085f, 0.6f}, 0.9f, 2, 0.94f, {-5, 0, 0}}}},
      {FigureMaterial::Gear,
       {{{-0.225f, 0.165f, -0.01f}, {0.075f, 0.17f, 0.16f}, 0.7f},
        {{0.225f, 0.165f, -0.01f}, {0.075f, 0.17f, 0.16f}, 0.7f},
        {{0, 0.345f, -0.02f}, {0.55f, 0.06f, 0.58f}, 0.85f, 3, 0.95f},
        {{0, 0.345f, 0.245f}, {0.33f, 0.135f, 0.09f}, 0.6f, 1, 1, {-14, 0, 0}}}},
      {FigureMaterial::Glass,
       {{{-0.078f, 0.347f, 0.28f}, {0.135f, 0.095f, 0.05f}, 0.8f, 2, 1, {-14, -6, 0}},
        {{0.078f, 0.347f, 0.28f}, {0.135f, 0.095f, 0.05f}, 0.8f, 2, 1, {-14, 6, 0}}}},
      {FigureMaterial::Eyes,
       {{{-0.08f, 0.155f, 0.207f}, {0.06f, 0.105f, 0.035f}, 1, 2},
        {{0.08f, 0.155f, 0.207f}, {0.06f, 0.105f, 0.035f}, 1, 2}}},
      {FigureMaterial::Glint,
       {{{-0.066f, 0.182f, 0.225f}, {0.022f, 0.028f, 0.012f}, 1},
        {{0.094f, 0.182f, 0.225f}, {0.022f, 0.028f, 0.012f}, 1}}}}},
    {"Chest",
     {{FigureMaterial::Uniform,
       {{{0, 0.22f, 0}, {0.45f, 0.52f, 0.31f}, 0.7f, 2, 1.12f}, {{0, 0.47f, 0}, {0.25f, 0.12f, 0.25f}, 0.6f}}},
      {FigureMaterial::Gear,
       {{{0, 0.21f, 0.005f}, {0.51f, 0.34f, 0.37f}, 0.6f, 2, 1.06f},
        {{0, 0.25f, -0.24f}, {0.35f, 0.38f, 0.19f}, 0.5f, 1, 0.92f}}},
      {FigureMaterial::Leather,
       {{{-0.14f, 0.12f, 0.195f}, {0.12f, 0.14f, 0.08f}, 0.4f},
        {{0, 0.12f, 0.205f}, {0.12f, 0.14f, 0.08f}, 0.4f},
        {{0.14f, 0.12f, 0.195f}, {0.12f, 0.14f, 0.08f}, 0.4f}}},
      {FigureMaterial::Light, {{{0, 0.49f, -0.25f}, {0.44f, 0.14f, 0.14f}, 0.9f, 2}}}}},
    {"Hips",
     {{FigureMaterial::Trousers, {{{0, 0.01f, 0}, {0.40f, 0.24f, 0.29f}, 0.7f, 2}}},
      {FigureMaterial::Leather, {{{0, 0.11f, 0}, {0.43f, 0.07f, 0.33f}, 0.5f}}},
      {FigureMaterial::Light, {{{0, 0.11f, 0.165f}, {0.1f, 0.075f, 0.03f}, 0.5f}}}}},
    {"Thigh", {{FigureMaterial::Trousers, {{{0, -0.16f, 0}, {0.21f, 0.44f, 0.23f}, 0.9f, 2, 1.05f}}}}},
    {"Shin",
     {{FigureMaterial::Trousers, {{{0, -0.17f, 0}, {0.17f, 0.42f, 0.18f}, 0.8f, 2, 1.1f}}},
      {FigureMaterial::Gear, {{{0, -0.01f, 0.085f}, {0.15f, 0.16f, 0.07f}, 0.7f}}}}},
    {"Foot",
     {{FigureMaterial::Leather,
       {{{0, -0.04f, 0.045f}, {0.18f, 0.12f, 0.31f}, 0.7f, 2, 0.85f},
        {{0, 0.04f, -0.01f}, {0.17f, 0.17f, 0.18f}, 0.6f}}}}},
    {"UpperArm", {{FigureMaterial::Uniform, {{{0, -0.1f, 0}, {0.18f, 0.36f, 0.19f}, 0.9f, 2, 1.1f}}}}},
    {"Forearm",
     {{FigureMaterial::Uniform, {{{0, -0.1f, 0}, {0.15f, 0.29f, 0.155f}, 0.8f, 2, 1.05f}}},
      {FigureMaterial::Light, {{{0, -0.215f, 0}, {0.15f, 0.05f, 0.155f}, 0.5f}}}}},
    {"Hand", {{FigureMaterial::Leather, {{{0, 0, 0}, {0.13f, 0.14f, 0.13f}, 0.8f, 2}}}}},
    // Arms of the first-person view.
    {"OwnUpperArm", {{FigureMaterial::Trousers, {{{0, -0.12f, 0}, {0.13f, 0.34f, 0.14f}, 0.8f, 2}}}}},
    {"OwnForearm",
     {{FigureMaterial::Trousers,
       {{{0, -0.08f, 0}, {0.112f, 0.24f, 0.118f}, 0.7f, 2, 1.15f},
        {{0, -0.05f, 0}, {0.13f, 0.05f, 0.136f}, 0.8f, 2, 1, {6, 0, 5}},
        {{0, -0.105f, 0}, {0.124f, 0.045f, 0.13f}, 0.8f, 2, 1, {-5, 0, -6}}}},
      {FigureMaterial::Uniform, {{{0, -0.158f, 0}, {0.128f, 0.022f, 0.134f}, 0.6f, 2}}},
      {FigureMaterial::Gear,
       {{{0, -0.182f, 0}, {0.122f, 0.034f, 0.128f}, 0.5f, 2},
        {{0, -0.085f, 0}, {0.138f, 0.085f, 0.144f}, 0.6f, 2, 0.96f}}},
      {FigureMaterial::Glove, {{{0, -0.225f, 0}, {0.092f, 0.09f, 0.096f}, 0.6f, 2, 1, {}, GloveBack}}},
      {FigureMaterial::Light, {{{0, -0.215f, 0}, {0.1f, 0.018f, 0.104f}, 0.6f, 2}}}}},
    {"RightFist", {{FigureMaterial::Glove, Fist()}}},
    {"LeftFist", {{FigureMaterial::Glove, Mirrored(Fist())}}},
    {"LeftSupport", {{FigureMaterial::Glove, OpenHand()}}},
    // Alternative heads, by the name of the skin.
    {"Player",
     {{FigureMaterial::Skin, {{{0, 0.2f, 0.015f}, {0.42f, 0.42f, 0.41f}, 0.9f, 4, 0.95f}}},
      {FigureMaterial::Hair,
       {{{0, 0.25f, -0.07f}, {0.45f, 0.34f, 0.36f}, 0.9f, 3}, {{0, 0.4f, 0.1f}, {0.36f, 0.1f, 0.2f}, 0.8f, 2}}},
      {FigureMaterial::Uniform,
       {{{0.04f, 0.44f, -0.03f}, {0.56f, 0.14f, 0.54f}, 0.9f, 3, 1, {0, 0, -12}},
        {{0, 0.375f, -0.01f}, {0.47f, 0.06f, 0.48f}, 0.9f, 2}}},
      {FigureMaterial::Glint, {{{-0.12f, 0.42f, 0.235f}, {0.07f, 0.07f, 0.03f}, 0.9f, 2}}},
      {FigureMaterial::Eyes,
       {{{-0.08f, 0.175f, 0.207f}, {0.06f, 0.1f, 0.035f}, 1, 2},
        {{0.08f, 0.175f, 0.207f}, {0.06f, 0.1f, 0.035f}, 1, 2}}}}},
    {"Ranger",
     {{FigureMaterial::TannedSkin, {{{0, 0.2f, 0.015f}, {0.42f, 0.42f, 0.41f}, 0.9f, 4, 0.95f}}},
      {FigureMaterial::Uniform,
       {{{0, 0.43f, -0.02f}, {0.44f, 0.28f, 0.46f}, 0.75f, 3, 0.85f},
        {{0, 0.325f, 0}, {0.86f, 0.055f, 0.86f}, 0.85f, 3, 0.94f, {-4, 0, 0}}}},
      {FigureMaterial::Leather, {{{0, 0.355f, -0.01f}, {0.47f, 0.06f, 0.49f}, 0.85f, 3}}},
      {FigureMaterial::Eyes,
       {{{-0.08f, 0.165f, 0.207f}, {0.06f, 0.1f, 0.035f}, 1, 2},
        {{0.08f, 0.165f, 0.207f}, {0.06f, 0.1f, 0.035f}, 1, 2},
        {{0, 0.075f, 0.2f}, {0.17f, 0.045f, 0.05f}, 0.8f, 2}}},
      {FigureMaterial::Glint,
       {{{-0.066f, 0.19f, 0.225f}, {0.022f, 0.028f, 0.012f}, 1},
        {{0.094f, 0.19f, 0.225f}, {0.022f, 0.028f, 0.012f}, 1}}}}},
    {"Pilot",
     {{FigureMaterial::Uniform,
       {{{0, 0.27f, -0.03f}, {0.58f, 0.56f, 0.58f}, 0.95f, 4, 0.96f},
        {{0, 0.52f, -0.04f}, {0.1f, 0.09f, 0.44f}, 0.6f}}},
      {FigureMaterial::Gear,
       {{{0, 0.07f, 0.2f}, {0.25f, 0.17f, 0.17f}, 0.7f, 2, 1.1f},
        {{-0.285f, 0.2f, -0.02f}, {0.07f, 0.19f, 0.19f}, 0.8f, 2},
        {{0.285f, 0.2f, -0.02f}, {0.07f, 0.19f, 0.19f}, 0.8f, 2}}},
      {FigureMaterial::Glass, {{{0, 0.25f, 0.155f}, {0.46f, 0.2f, 0.25f}, 0.85f, 4}}}}},
    {"Miner",
     {{FigureMaterial::Skin, {{{0, 0.2f, 0.015f}, {0.42f, 0.42f, 0.41f}, 0.9f, 4, 0.95f}}},
      {FigureMaterial::Uniform,
       {{{0, 0.365f, -0.02f}, {0.53f, 0.3f, 0.55f}, 0.92f, 4, 0.84f},
        {{0, 0.285f, 0.03f}, {0.58f, 0.06f, 0.66f}, 0.9f, 2, 0.94f, {-3, 0, 0}}}},
      {FigureMaterial::Gear,
       {{{0, 0.5f, -0.02f}, {0.09f, 0.07f, 0.44f}, 0.7f}, {{0, 0.4f, 0.24f}, {0.15f, 0.15f, 0.09f}, 0.8f, 2}}},
      {FigureMaterial::Glint, {{{0, 0.4f, 0.285f}, {0.1f, 0.1f, 0.04f}, 0.9f, 2}}},
      {FigureMaterial::Hair, {{{0, 0.065f, 0.085f}, {0.39f, 0.24f, 0.31f}, 0.85f, 3, 1.15f}}},
      {FigureMaterial::Eyes,
       {{{-0.08f, 0.2f, 0.207f}, {0.055f, 0.085f, 0.035f}, 1, 2},
        {{0.08f, 0.2f, 0.207f}, {0.055f, 0.085f, 0.035f}, 1, 2}}}}},
    {"Robot",
     {{FigureMaterial::Steel,
       {{{0, 0.24f, 0}, {0.47f, 0.44f, 0.46f}, 0.5f, 3, 0.94f}, {{0, 0.05f, 0.05f}, {0.32f, 0.13f, 0.32f}, 0.5f, 2}}},
      {FigureMaterial::Gear,
       {{{-0.25f, 0.23f, 0}, {0.07f, 0.17f, 0.17f}, 0.7f, 2},
        {{0.25f, 0.23f, 0}, {0.07f, 0.17f, 0.17f}, 0.7f, 2},
        {{0.13f, 0.53f, -0.06f}, {0.03f, 0.2f, 0.03f}, 0.6f}}},
      {FigureMaterial::Uniform, {{{0, 0.43f, -0.01f}, {0.44f, 0.11f, 0.44f}, 0.6f, 2, 0.86f}}},
      {FigureMaterial::Glass, {{{0, 0.25f, 0.205f}, {0.38f, 0.14f, 0.09f}, 0.7f, 2}}},
      {FigureMaterial::Glint,
       {{{-0.085f, 0.25f, 0.245f}, {0.065f, 0.065f, 0.03f}, 1, 2},
        {{0.085f, 0.25f, 0.245f}, {0.065f, 0.065f, 0.03f}, 1, 2},
        {{0.13f, 0.64f, -0.06f}, {0.055f, 0.055f, 0.055f}, 1, 2}}}}},
    {"Scout",
     {{FigureMaterial::TannedSkin, {{{0, 0.2f, 0.015f}, {0.41f, 0.42f, 0.4f}, 0.9f, 4, 0.95f}}},
      {FigureMaterial::Hair,
       {{{0, 0.25f, -0.06f}, {0.46f, 0.36f, 0.4f}, 0.9f, 3},
        {{0, 0.27f, -0.31f}, {0.17f, 0.19f, 0.19f}, 0.95f, 2},
        {{0, 0.14f, -0.36f}, {0.13f, 0.24f, 0.12f}, 0.9f, 2, 1, {-12, 0, 0}}}},
      {FigureMaterial::Uniform,
       {{{0, 0.385f, -0.01f}, {0.5f, 0.24f, 0.5f}, 0.9f, 3, 0.86f},
        {{0, 0.315f, 0.27f}, {0.4f, 0.045f, 0.27f}, 0.7f, 2, 1, {8, 0, 0}}}},
      {FigureMaterial::Eyes,
       {{{-0.08f, 0.165f, 0.203f}, {0.065f, 0.11f, 0.035f}, 1, 2},
        {{0.08f, 0.165f, 0.203f}, {0.065f, 0.11f, 0.035f}, 1, 2}}},
      {FigureMaterial::Glint,
       {{{-0.066f, 0.192f, 0.221f}, {0.024f, 0.03f, 0.012f}, 1},
        {{0.094f, 0.192f, 0.221f}, {0.024f, 0.03f, 0.012f}, 1}}}}},
};

// Builds both levels of detail at the first call, whichever is asked for, and returns the same two
// objects from then on. Figures share them.
const FigureParts& SoldierParts(Detail detail) {
    static const FigureParts far(SoldierLooks, Detail::Far);
    static const FigureParts close(SoldierLooks, Detail::Close);
    return detail == Detail::Close ? close : far;
}

/// Adds the parts of a figure.
struct FigureBuilder {
    const Color& team;
    Detail detail;

    /// Adds a part whose name consists of its side and kind. A kind without meshes only marks a position.
    SceneObject& AddPart(SceneObject& parent, std::string_view side, std::string_view kind,
                         const core::Vector3& position, std::string_view look = {}) const {
        SceneObject& part = parent.AddChild(std::string(side) + std::string(kind));
        part.SetLayer(parent.Layer());
        part.SetLocalPosition(position);
        const FigureParts& figureParts = SoldierParts(detail);
        // The first name that the table knows decides the mesh: the requested look, then the full
        // name, then the kind. "LeftSupport" has a row of its own, "LeftThigh" falls through to
        // "Thigh", and a head with an unknown skin falls back to "Head". "Grip" is in no row, so
        // it only marks a position.
        figureParts.AddMeshes(part,
                              figureParts.Has(look)          ? look
                              : figureParts.Has(part.Name()) ? part.Name()
                                                             : kind,
                              team);
        return part;
    }

    // Adds an arm; `side` is -1 for left and 1 for right. The hand is a child of the grip, so it
    // follows the weapon and not the arm, and Reach bends the arm to meet it.
    Limb AddArm(SceneObject& shoulders, SceneObject& grip, float side, const core::Vector3& shoulder) const {
        const char* name = side < 0 ? "Left" : "Right";
        SceneObject& upper = AddPart(shoulders, name, "UpperArm", shoulder);
        // Reach measures the upper arm by this offset. No object marks the end of the forearm, so
        // its length is given in the Limb instead.
        SceneObject& lower = AddPart(upper, name, "Forearm", {0, -0.28f, 0});
        SceneObject& hand = AddPart(grip, name, "Hand", {});
        // The elbow is drawn outwards, down and backwards, and its negative z tells Reach that the
        // joint points backwards. With two lengths of 0.28, the hand can be up to about 0.559 from
        // the shoulder.
        return {upper, lower, hand, {0.55f * side, -0.75f, -0.35f}, 0.28f};
    }

    // Like AddArm, but the shoulders are fixed to the eye, and the parts request other meshes
    // while keeping the usual names.
    Limb AddOwnArm(SceneObject& eye, SceneObject& grip, float side) const {
        const char* name = side < 0 ? "Left" : "Right";
        // The left arm reaches further forward, because its hand supports the barrel.
        const core::Vector3 shoulder =
            side < 0 ? core::Vector3(-0.14f, -0.5f, 0.44f) : core::Vector3(0.24f, -0.46f, 0.3f);
        SceneObject& upper = AddPart(eye, name, "UpperArm", shoulder, "OwnUpperArm");
        SceneObject& lower = AddPart(upper, name, "Forearm", {0, -0.28f, 0}, "OwnForearm");
        // Created directly, because AddPart would give it the mesh of the kind "Hand". The visible
        // shapes are added below it.
        SceneObject& hand = grip.AddChild(std::string(name) + "Hand");
        // The left hand gets two shapes, open and closed, of which PoseHands shows one at a time.
        if (side < 0) {
            AddPart(hand, name, "Support", {});
        }
        AddPart(hand, name, "Fist", {});
        return {upper, lower, hand, {0.55f * side, -0.75f, -0.35f}, 0.28f};
    }

    // Adds a leg whose foot is a child of the figure, not of the shin, so that it can stay on the
    // ground while the hips move.
    Limb AddLeg(SceneObject& figure, SceneObject& hips, float side) const {
        const char* name = side < 0 ? "Left" : "Right";
        SceneObject& upper = AddPart(hips, name, "Thigh", {0.11f * side, -0.02f, 0});
        SceneObject& lower = AddPart(upper, name, "Shin", {0, -0.375f, 0});
        // With the hips at 0.86, the thigh's joint is 0.84 above the ground and the foot's 0.1,
        // about 0.74 apart. That is just below the leg's reach of 0.749, so a resting knee is
        // slightly bent.
        SceneObject& foot = AddPart(figure, name, "Foot", {0.125f * side, 0.1f, 0});
        return {upper, lower, foot, {0.12f * side, 0, 1}, 0.375f};
    }
};

} // namespace

void BuildSoldier(SceneObject& figure, const Color& team, Detail detail, std::string_view skin) {
    const FigureBuilder builder{team, detail};
    // Heights add up along the chain: the head's joint is at 0.86 + 0.12 + 0.47 = 1.45 above the
    // ground.
    SceneObject& hips = builder.AddPart(figure, "", "Hips", {0, 0.86f, 0});
    SceneObject& chest = builder.AddPart(hips, "", "Chest", {0, 0.12f, 0});
    builder.AddPart(chest, "", "Head", {0, 0.47f, 0}, skin);
    SceneObject& grip = builder.AddPart(chest, "", "Grip", {});
    // Limbs and Steps subscribe to the animator's events when they are created, so the animator
    // must be added before them.
    figure.Add<Animator>(AnimationSet::Load("Soldier"));
    figure.Add<Limbs>(std::vector{builder.AddArm(chest, grip, -1, {-0.27f, 0.39f, 0}),
                                  builder.AddArm(chest, grip, 1, {0.27f, 0.39f, 0}), builder.AddLeg(figure, hips, -1),
                                  builder.AddLeg(figure, hips, 1)});
    figure.Add<Steps>(); // after the feet, which it looks up when it is created
}

// Describes the soldier as 11 capsules with a total mass of 86 kg. A positive turn about x tips an
// upright part forwards but swings a hanging one backwards, so the signs of the limits differ
// between the trunk and the limbs.
Ragdoll& AddRagdoll(SceneObject& soldier, RagdollWorld& world) {
    // Needs a soldier from BuildSoldier, since a missing name would dereference null.
    const auto part = [&](std::string_view name) -> SceneObject& { return *soldier.FindInChildren(name); };
    // The order matters: parents are given as indices into this list, where the hips are 0 and the
    // chest is 1. The hips also come first because Ragdoll::Position returns the first part.
    std::vector<RagdollPart> parts{
        {part("Hips"), {0, 0.02f, 0}, 0.17f, 0.36f, 14},
        {part("Chest"), {0, 0.24f, -0.02f}, 0.2f, 0.5f, 22, 0, {-20, -20, -15}, {30, 20, 15}},
        {part("Head"), {0, 0.24f, 0}, 0.25f, 0.5f, 6, 1, {-35, -50, -25}, {35, 50, 25}},
    };
    for (const std::string side : {"Left", "Right"}) {
        const float out = side == "Left" ? -1 : 1;
        SceneObject* hand = &part(side == "Left" ? "LeftHand" : "Grip");
        // Returns the limits about z in ascending order. A positive turn swings a hanging limb to
        // the right, which is outwards on the right side and inwards on the left: sideways(20,
        // 100) gives -20 to 100 for the right arm and -100 to 20 for the left.
        const auto sideways = [&](float inwards, float outwards) {
            return std::minmax({-out * inwards, out * outwards});
        };
        const auto [armLow, armHigh] = sideways(20, 100);
        parts.push_back(
            {part(side + "UpperArm"), {0, -0.13f, 0}, 0.08f, 0.34f, 4, 1, {-150, -80, armLow}, {60, 80, armHigh}});
        // The forearm names the upper arm as its parent by this index, which is 3 on the first
        // pass.
        const int arm = static_cast<int>(parts.size()) - 1;
        // The elbow is a hinge: the limits about y and z are zero, and it bends forwards by up to
        // 130 degrees but not backwards.
        parts.push_back(
            {part(side + "Forearm"), {0, -0.15f, 0}, 0.07f, 0.36f, 3, arm, {-130, 0, 0}, {0, 0, 0}, {hand}});
        const auto [legLow, legHigh] = sideways(5, 35);
        parts.push_back(
            {part(side + "Thigh"), {0, -0.18f, 0}, 0.1f, 0.42f, 9, 0, {-80, -25, legLow}, {20, 25, legHigh}});
        const int leg = static_cast<int>(parts.size()) - 1;
        // The knee bends the other way, so its range is positive. The foot has no capsule of its
        // own: it is attached to the shin, whose capsule ends 0.47 below the knee, 0.095 past the
        // ankle.
        parts.push_back(
            {part(side + "Shin"), {0, -0.22f, 0}, 0.08f, 0.5f, 6, leg, {0, 0, 0}, {130, 0, 0}, {&part(side + "Foot")}});
    }
    // The parts refer to the soldier's objects, which must therefore exist as long as the ragdoll
    // does.
    return soldier.Add<Ragdoll>(world, std::move(parts));
}

void BuildArms(SceneObject& eye, const Color& team) {
    const FigureBuilder builder{team, Detail::Close};
    SceneObject& grip = builder.AddPart(eye, "", "Grip", {});
    eye.Add<Animator>(AnimationSet::Load("Arms"));
    eye.Add<Limbs>(std::vector{builder.AddOwnArm(eye, grip, -1), builder.AddOwnArm(eye, grip, 1)});
    // Both shapes of the left hand were just added, so one has to be hidden.
    PoseHands(eye, Held::Gun);
}

// Sets the whole pose on each call, so nothing of the previous one has to be undone first. The
// arms must come from BuildArms, which creates the three parts looked up here.
void PoseHands(const SceneObject& arms, Held held) {
    const core::Vector3 aroundBlade(20, -90, -90); // turns the fingers towards the player's eye
    // Exactly one of the open hand and the fist is active, also when nothing is held. The lookup
    // has to find inactive objects too, or the hidden shape could not be shown again.
    arms.FindInChildren("LeftSupport")->SetActive(held == Held::Gun);
    arms.FindInChildren("LeftFist")->SetActive(held != Held::Gun);
    // Zero angles for guns and empty hands undo the turn that a blade needs.
    arms.FindInChildren("RightFist")
        ->SetLocalRotation(
            core::QuaternionUtility::RotationYawPitchRollDeg(held == Held::Blade ? aroundBlade : core::Vector3()));
}

} // namespace platform
