#pragma once
#include "engine/core/Maths.h"
#include "game/Game.h"

#include <array>
#include <memory>
#include <vector>

namespace game {

/// What moving lips know about voices: how finely they listen, and where the five vowels ring.
struct MouthSyncTables {
    static constexpr int VisemeCount = 5;  ///< A, E, I, O, U.
    static constexpr int AnalysisSampleRate = 16000;
    static constexpr int FftSize = 512, SpectrumBins = FftSize / 2;
    static constexpr float BinWidth = float(AnalysisSampleRate) / FftSize;  ///< Hz
    static constexpr int EnvelopeRadius = 4;                                ///< Bins on each side that are smoothed.
    static constexpr float F1Min = 200, F1Max = 1100, F2Min = 900, F2Max = 3200;  ///< Hz in which they are looked for.
    static constexpr std::array<float, VisemeCount> VowelF1{730, 530, 270, 570, 300};
    static constexpr std::array<float, VisemeCount> VowelF2{1090, 1840, 2290, 840, 870};
};

/// What was heard in a moment of a voice.
struct MouthSyncAnalysis {
    std::array<float, MouthSyncTables::VisemeCount> Visemes{};  ///< Shares of the vowels, together at most 1.
    float Loudness = 0;                                         ///< 0..1
    float F1 = 0, F2 = 0;                                       ///< Hz of the two strongest resonances; 0: none.
};

/// Listens to 32 ms of a voice. It touches nothing but its own fields, so it can run on any core.
struct MouthSyncAnalysisJob {
    std::shared_ptr<const std::vector<float>> Samples;  ///< One channel at `AnalysisSampleRate`.
    int StartSample = 0;
    float Sensitivity = 50, Contrast = 3, SilenceThreshold = 0.02f;

    MouthSyncAnalysis Run() const;
};

}  // namespace game
