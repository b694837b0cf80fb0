// The mutant: a furnace with arms. He hangs in the air by his own heat; what he does begins in his chest.
#include "content/foes/Acts.h"

#include <cmath>

namespace content::foes::mutant {

void Hover(Puppet& p, float seconds, float weight) {
    const float breath = std::sin(seconds * 2.1f) * weight, late = std::sin(seconds * 2.1f - 1) * weight;
    p.Add("body", MoveY, 0.09f * breath);
    p.Add("body", TurnX, 8);
    p.Add("body", TurnZ, 2 * std::sin(seconds * 0.9f) * weight);
    p.Add("chest", TurnX, 10 - 3 * breath);
    p.Add("head", TurnX, -22 + 2 * late);
    p.Add("jaw", TurnX, 6 + 4 * breath);
    p.Add("arm*", TurnZ, 20 + 4 * late);
    p.Add("arm*", TurnX, -8);
    p.Add("forearm*", TurnX, -38 + 4 * late);
    p.Add("thigh left", TurnX, 10 + 3 * late);
    p.Add("shin left", TurnX, 46 + 4 * breath);  // his legs trail
    p.Add("thigh right", TurnX, -22 + 3 * breath);
    p.Add("shin right", TurnX, 62 + 4 * late);
    p.Add("foot*", TurnX, 30);
}

/// The large hand goes back, closes, and throws past his ear.
const Motion& Shot() {
    // clang-format off
    static const Motion motion({{0}, {9}, Hits(12), {15}, {24}, {34}}, {
        {"body", TurnY,          {0, 26, -20, -24, -20, 0}},
        {"chest", TurnY,         {0, 30, -28, -34, -26, 0}},
        {"chest", TurnX,         {0, -12, 16, 18, 12, 0}},
        {"arm right", TurnX,     {0, -60, -94, -84, -60, 0}},
        {"arm right", TurnZ,     {0, 62, 4, -8, 0, 0}},
        {"forearm right", TurnX, {0, -76, 30, 32, 24, 0}},
        {"arm left", TurnX,      {0, -60, 30, 34, 24, 0}},
        {"jaw", TurnX,           {0, 0, 26, 20, 8, 0}},
    });
    return motion;
}

/// He spreads himself, both hands boil over, then he empties them.
const Motion& Barrage() {
    static const Motion motion({{0}, {12}, {30}, Hits(36), {100}, {118}}, {
        {"body", MoveY,      {0, -0.2f, 0.5f, 0.35f, 0.3f, 0}},
        {"body", TurnX,      {0, 14, -22, 0, 2, 0}},
        {"chest", TurnX,     {0, 24, -30, 14, 14, 0}},
        {"head", TurnX,      {0, -10, 16, -10, -10, 0}},
        {"jaw", TurnX,       {0, 0, 34, 26, 26, 0}},
        {"arm*", TurnX,      {0, -30, -40, -86, -86, 0}},
        {"arm*", TurnZ,      {0, -20, 76, 2, 4, 0}},
        {"forearm*", TurnX,  {0, -50, -60, 24, 22, 0}},
        {"thigh*", TurnX,    {0, -40, 24, 0, 0, 0}},
    });
    return motion;
}

/// He closes round his fire like a fist, goes dark, and opens. Afterwards he hangs there, burnt out, for three seconds.
const Motion& Blast() {
    static const Motion motion({{0}, {16}, {42}, Hits(48), {58}, {78}, {146}, {168}}, {
        {"body", MoveY,     {0, -0.3f, -0.5f, 0.5f, 0.4f, -0.5f, -0.7f, 0}},
        {"body", TurnX,     {0, 26, 34, -18, -14, 18, 20, 0}},
        {"chest", TurnX,    {0, 40, 52, -38, -34, 34, 38, 0}},
        {"head", TurnX,     {0, 36, 46, -14, -14, 40, 46, 0}},
        {"jaw", TurnX,      {0, -4, -4, 46, 42, 20, 24, 0}},
        {"arm*", TurnX,     {0, -56, -70, -20, -16, -38, -44, 0}},
        {"arm*", TurnZ,     {0, -40, -52, 78, 74, -16, -20, 0}},
        {"forearm*", TurnX, {0, -66, -84, 20, 16, 36, 38, 0}},
        {"thigh*", TurnX,   {0, -60, -86, 26, 20, -10, -12, 0}},
        {"shin*", TurnX,    {0, 40, 66, -30, -24, -20, -20, 0}},
        {"foot*", TurnX,    {0, 0, 0, 20, 20, 0, 0, 0}},
    });
    return motion;
}

/// The rules: a second of wind-up, 6 frames of flight, the fist arrives with him.
const Motion& Punch() {
    static const Motion motion({{0}, {12}, {28}, Hits(36), {40}, {46}, {70}}, {
        {"body", TurnX,          {0, 10, -10, 30, 26, 20, 0}},
        {"body", TurnY,          {0, 30, 52, -28, -34, -24, 0}},
        {"body", MoveZ,          {0, -0.4f, -0.9f, 0, 0, 0, 0}},
        {"chest", TurnY,         {0, 24, 40, -30, -34, -24, 0}},
        {"chest", TurnX,         {0, 0, -14, 14, 12, 10, 0}},
        {"head", TurnX,          {0, -6, 6, -24, -20, -14, 0}},
        {"head", TurnY,          {0, -40, -66, 40, 44, 30, 0}},
        {"arm right", TurnX,     {0, 10, 46, -88, -84, -70, 0}},
        {"arm right", TurnZ,     {0, 40, 52, -8, -12, -4, 0}},
        {"forearm right", TurnX, {0, -50, -70, 34, 34, 20, 0}},
        {"arm left", TurnX,      {0, -60, -84, 50, 50, 30, 0}},
        {"thigh left", TurnX,    {0, -30, -50, 20, 20, 10, 0}},
        {"thigh right", TurnX,   {0, 20, 30, 50, 46, 30, 0}},
        {"jaw", TurnX,           {0, 4, 30, 40, 30, 16, 0}},
    });
    return motion;
}

static Motion Flinches(float side) {
    return {{{0}, {2}, {7}, {16}}, {
        {"chest", TurnY, {0, side * 26, side * 18, 0}},
        {"chest", TurnZ, {0, side * -12, side * -8, 0}},
        {"head", TurnY,  {0, side * 34, side * 20, 0}},
        {"head", TurnZ,  {0, side * -20, side * -10, 0}},
        {"jaw", TurnX,   {0, 30, 14, 0}},
        {"body", MoveZ,  {0, -0.3f, -0.24f, 0}},
        {"arm*", TurnZ,  {0, 12, 20, 0}},
    }};
}
const Motion& FlinchLeft() { static const Motion motion = Flinches(-1); return motion; }
const Motion& FlinchRight() { static const Motion motion = Flinches(1); return motion; }

/// Thrown back, arms and legs stay behind; then he hangs there, open.
const Motion& Stagger() {
    static const Motion motion({{0}, {4}, {18}, {34}, {70}, {92}}, {
        {"body", TurnX,     {0, -40, -58, -18, -6, 0}},
        {"chest", TurnX,    {0, 34, 10, 34, 40, 0}},
        {"head", TurnX,     {0, -40, 10, 40, 44, 0}},
        {"arm*", TurnX,     {0, -70, -80, -10, 0, 0}},
        {"arm*", TurnZ,     {0, 20, 40, -6, -14, 0}},
        {"forearm*", TurnX, {0, 30, 10, 30, 34, 0}},
        {"thigh*", TurnX,   {0, -50, -44, 0, 4, 0}},
        {"shin*", TurnX,    {0, -30, -20, -24, -30, 0}},
        {"jaw", TurnX,      {0, 40, 20, 16, 20, 0}},
    });
    return motion;
}

/// The fire runs away with him: he swells, claws at his chest, and falls out of the sky.
const Motion& Dies() {
    static const Motion motion({{0}, {4}, {16}, {30}, {44}, {60}}, {
        {"body", TurnX,     {0, -24, 20, -30, -70, -96}},
        {"body", TurnZ,     {0, 8, -12, 10, 20, 26}},
        {"chest", TurnX,    {0, -30, 40, -40, -20, -10}},
        {"head", TurnX,     {0, 10, 30, -30, 10, 14}},
        {"jaw", TurnX,      {0, 40, 10, 50, 30, 30}},
        {"arm*", TurnX,     {0, -40, -70, -30, -70, -90}},
        {"arm*", TurnZ,     {0, 60, -50, 80, 50, 40}},
        {"forearm*", TurnX, {0, -20, -90, -10, 0, 10}},
        {"thigh*", TurnX,   {0, 10, -60, 20, -40, -50}},
    });
    // clang-format on
    return motion;
}

}  // namespace content::foes::mutant
