/*
 * Carries out the operations on sampled sound: curves over time, level and length, filters,
 * ringing bodies, halls and mixing into two channels. Settings that may change are read from a
 * `Line` by sample number. Filters, `Ring` and `Pipe` start from rest at a call and stop at the
 * signal's end, so what should ring on needs a `Tail` first. `Room` goes through `Hall`, which
 * sends diffused sound into eight delay lines that feed each other.
 */
#include "content/sounds/synth/Signal.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content::synth {

double FromDecibels(double decibels) { return std::pow(10, decibels / 20); }

// Rounds to the nearest sample; a time below zero counts as zero.
static size_t Samples(double seconds) { return size_t(std::max(seconds, 0.) * Rate + 0.5); }

// ---- lines ----

Line::Line(std::initializer_list<Point> points) {
    const Point* from = points.begin();
    // Needs at least one point. {{0, 0}, {0.01, 1}, {0.3, 0}} gives 441 values up, 12789 down and
    // one last value to hold.
    _values.reserve(Samples((points.end() - 1)->Time) + 2);
    _values.resize(Samples(from->Time), float(from->Value));
    for (const Point* to = from + 1; to != points.end(); ++to) {
        const size_t end = Samples(to->Time);
        // `from` stays at the last point kept, so the next stretch still starts at its value.
        if (end <= _values.size()) continue;
        const double steps = double(end - _values.size());
        const bool byRatio = from->Value > 0 && to->Value > 0;
        const double step = byRatio ? std::pow(to->Value / from->Value, 1 / steps) : (to->Value - from->Value) / steps;
        for (double value = from->Value; _values.size() < end; value = byRatio ? value * step : value + step)
            _values.push_back(float(value));
        from = to;
    }
    _values.push_back(float(from->Value));

    // A gain that ends near zero ends at zero: otherwise it clicks.
    constexpr double NearZero = 0.05, Within = 0.003;
    if (from->Value > NearZero) return;
    const size_t fade = std::min(_values.size(), Samples(Within));
    // The last value becomes exactly 0. Reading past the end repeats it, so the gain stays silent
    // from there on.
    for (size_t i = 0; i < fade; ++i) _values[_values.size() - 1 - i] *= float(i) / float(fade);
}

Line::Line(const Signal& signal) : _values(signal.Values) {}

// 100.3 Hz over 2 s make 200.6 cycles; a stretch of 201 / 200.6 makes them 201. Anything under one
// cycle becomes one. The line's sum over that time must be above zero.
Line Line::InWholeCycles(double seconds) const {
    const size_t count = Samples(seconds);
    double cycles = 0;
    for (size_t i = 0; i < count; ++i) cycles += double((*this)[i]) / Rate;
    const double stretch = std::max(1., std::round(cycles)) / cycles;
    Line whole = *this;
    whole._values.resize(count);
    for (size_t i = 0; i < count; ++i) whole._values[i] = float((*this)[i] * stretch);
    return whole;
}

// ---- level and time ----

Signal::Signal(double seconds) : Values(Samples(seconds)) {}

Signal& Signal::Gain(double gain) {
    for (float& value : Values) value *= float(gain);
    return *this;
}

Signal& Signal::Shape(const Line& gain) {
    for (size_t i = 0; i < Size(); ++i) Values[i] *= gain[i];
    return *this;
}

Signal& Signal::Decay(double time, double attack) {
    // 0.001 is 60 dB down, reached after `time` × `Rate` factors. The fall waits until the rise is
    // over.
    const float fall = float(std::pow(0.001, 1 / (time * Rate)));
    const size_t rise = Samples(attack);
    float gain = 1;
    for (size_t i = 0; i < Size(); ++i) {
        if (i < rise) {
            Values[i] *= float(i) / float(rise);
        } else {
            Values[i] *= gain;
            gain *= fall;
        }
    }
    return *this;
}

Signal& Signal::Fade(double in, double out) {
    const auto rise = [](size_t i, size_t count) {
        return 0.5f - 0.5f * std::cos(float(Pi) * float(i) / float(count));
    };
    // In a sound shorter than both together, the fades overlap and multiply. A fade of no samples
    // skips its loop, so nothing is divided by zero.
    const size_t first = std::min(Size(), Samples(in)), last = std::min(Size(), Samples(out));
    for (size_t i = 0; i < first; ++i) Values[i] *= rise(i, first);
    for (size_t i = 0; i < last; ++i) Values[Size() - 1 - i] *= rise(i, last);
    return *this;
}

Signal& Signal::Full() {
    // The floor avoids a division by zero: silence stays silence.
    float peak = 1e-9f;
    for (const float value : Values) peak = std::max(peak, std::fabs(value));
    return Gain(1 / peak);
}

Signal& Signal::Add(const Signal& other, double at, double gain) {
    const size_t from = Samples(at);
    if (Size() < from + other.Size()) Values.resize(from + other.Size());
    for (size_t i = 0; i < other.Size(); ++i) Values[from + i] += other.Values[i] * float(gain);
    return *this;
}

Signal& Signal::Tail(double seconds) {
    Values.resize(Size() + Samples(seconds));
    return *this;
}

Signal& Signal::Cut(double seconds) {
    Values.resize(Samples(seconds));
    return *this;
}

Signal& Signal::Speed(const Line& ratio) {
    const auto at = [this](size_t i) { return i < Size() ? Values[i] : 0; };
    std::vector<float> played;
    played.reserve(Size());
    // `ratio` is read by the time of the output, not of the source. A steady 2 gives half the
    // length, an octave higher. The floor of 0.01 keeps `place` moving, so the loop ends.
    for (double place = 0; place < double(Size()); place += double(std::max(ratio[played.size()], 0.01f))) {
        const size_t k = size_t(place);
        const float t = float(place - double(k)), a = at(k), before = k ? at(k - 1) : a, b = at(k + 1),
                    after = at(k + 2);
        played.push_back(
            a +
            0.5f * t * (b - before + t * (2 * before - 5 * a + 4 * b - after + t * (3 * (a - b) + after - before))));
    }
    Values = std::move(played);
    return *this;
}

Signal& Signal::Reverse() {
    std::ranges::reverse(Values);
    return *this;
}

Signal& Signal::Loop(double seconds) {
    const size_t length = Samples(seconds);
    // A sound of 2.5 s in a loop of 2 s has its last 0.5 s added to its start. A shorter one is
    // filled up with silence.
    for (size_t i = length; i < Size(); ++i) Values[i % length] += Values[i];
    Values.resize(length);
    return *this;
}

Signal operator*(Signal a, const Signal& gain) {
    // A `Line` holds its last value, so without this cut `a` would go on at the gain's last level.
    a.Values.resize(std::min(a.Size(), gain.Size()));
    return a.Shape(gain);
}

// ---- tone ----

/// A filter with two states, steady also while its frequency moves.
Signal& Signal::Filter(Pass pass, const Line& frequency, double q) {
    constexpr size_t Renewed = 4;  // samples; more would hiss where the frequency moves
    const float damping = float(1 / q);
    float a1 = 0, a2 = 0, a3 = 0, state1 = 0, state2 = 0;
    for (size_t i = 0; i < Size(); ++i) {
        if (i == 0 || (frequency.Moves() && i % Renewed == 0)) {
            const float x = float(Pi) * std::clamp(frequency[i], 5.f, Rate * 0.45f) / Rate, x2 = x * x;
            const float tangent = x * (945 - 105 * x2 + x2 * x2) / (945 - 420 * x2 + 15 * x2 * x2);
            a1 = 1 / (1 + tangent * (tangent + damping));
            a2 = tangent * a1;
            a3 = tangent * a2;
        }
        const float in = Values[i], v3 = in - state2;
        const float band = a1 * state1 + a2 * v3, low = state2 + a2 * state1 + a3 * v3;
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
        // The three outputs add up to `in`. Multiplied by `damping`, the band has gain 1 at its
        // centre whatever `q` is; `Boost` relies on that.
        Values[i] = pass == Pass::Low ? low : pass == Pass::High ? in - damping * band - low : damping * band;
    }
    return *this;
}

Signal& Signal::LowPass(const Line& frequency, double q) { return Filter(Pass::Low, frequency, q); }
Signal& Signal::HighPass(const Line& frequency, double q) { return Filter(Pass::High, frequency, q); }
Signal& Signal::BandPass(const Line& frequency, double q) { return Filter(Pass::Band, frequency, q); }

Signal& Signal::Boost(const Line& frequency, double decibels, double q) {
    Signal region = *this;
    region.BandPass(frequency, q);
    // At the centre, 6 dB adds 0.995 of the band to the 1 already there. Negative decibels
    // subtract.
    return Add(region, 0, FromDecibels(decibels) - 1);
}

Signal& Signal::Pink() {
    // Three slow averages, set so that their sum falls evenly.
    float slow = 0, middle = 0, fast = 0;
    for (float& value : Values) {
        slow = 0.99765f * slow + value * 0.0990460f;
        middle = 0.963f * middle + value * 0.2965164f;
        fast = 0.57f * fast + value * 1.0526913f;
        // `value` on the right is still the white input, which the averages above have read too.
        value = (slow + middle + fast + value * 0.1848f) * 0.3f;
    }
    return *this;
}

Signal& Signal::Brown(double above) {
    // The leak draws the sum back towards zero, or it would wander off. With `above` at 20 it
    // takes about 0.3 % a sample.
    const float leak = float(Turn * above / Rate);
    float sum = 0;
    for (float& value : Values) value = (sum += value * 0.06f - sum * leak);
    return *this;
}

Signal& Signal::Drive(double amount) {
    for (float& value : Values) value = std::tanh(value * float(amount));
    return *this;
}

// ---- bodies and rooms ----

Signal& Signal::Ring(const std::vector<Mode>& modes) {
    // Each mode is a point that turns and shrinks. Eight at a time go through the processor side by side.
    constexpr size_t AtOnce = 8;
    std::vector<float> sound(Size());
    for (size_t first = 0; first < modes.size(); first += AtOnce) {
        alignas(32) float cosine[AtOnce] = {}, sine[AtOnce] = {}, gain[AtOnce] = {}, x[AtOnce] = {}, y[AtOnce] = {};
        // Places left over in the last group keep a gain of 0 and add nothing.
        for (size_t j = 0; j < AtOnce && first + j < modes.size(); ++j) {
            const Mode& mode = modes[first + j];
            const double shrink = std::pow(0.001, 1 / (std::max(mode.Time, 0.001) * Rate)),
                         turn = Turn * mode.Frequency / Rate;
            cosine[j] = float(shrink * std::cos(turn));
            sine[j] = float(shrink * std::sin(turn));
            gain[j] = float(mode.Gain);
        }
        for (size_t i = 0; i < Size(); ++i) {
            const float strike = Values[i];
            float sum = 0;
            for (size_t j = 0; j < AtOnce; ++j) {
                // The strike pushes x but y is heard, so a mode starts from zero like a sine,
                // without a click.
                const float turnedX = x[j] * cosine[j] - y[j] * sine[j] + strike,
                            turnedY = x[j] * sine[j] + y[j] * cosine[j];
                x[j] = turnedX;
                y[j] = turnedY;
                sum += turnedY * gain[j];
            }
            sound[i] += sum;
        }
    }
    // Only the body remains; the strike itself is not mixed in.
    Values = std::move(sound);
    return *this;
}

/// How much of the difference a simple low-pass makes up in one sample.
static float Follow(double frequency) { return float(1 - std::exp(-Turn * frequency / Rate)); }

Signal& Signal::Pipe(double frequency, double feedback, double damping) {
    const float follow = Follow(damping);
    std::vector<float> air(std::max<size_t>(2, size_t(Rate / frequency)));
    float low = 0;
    for (size_t i = 0, at = 0; i < Size(); ++i, at = (at + 1) % air.size()) {
        low += (air[at] - low) * follow;
        // `air[at]` has just given up the value from one cycle ago, so its place is free for the
        // new one. `feedback` must stay below 1 for the sound to die away.
        Values[i] = air[at] = Values[i] + low * float(feedback);
    }
    return *this;
}

Signal& Signal::Echo(double seconds, double gain, double damping) {
    constexpr double WithoutLows = 240;  // a boom that comes back three times would be a drum
    // A copy, because the filters work in place and the dry sound is still needed.
    Signal wall = *this;
    return Add(wall.HighPass(WithoutLows).LowPass(damping), seconds, gain);
}

Signal& Signal::Room(double size, double time, double wet, double damping) {
    // The same sound goes in on both sides and one side of the answer is kept. The signal grows by
    // `time`, which `Hall` adds for ringing out.
    const Signal answer = Hall({*this, *this}, size, time, damping, 0.004 * size).Left;
    return Add(answer, 0, wet);
}

namespace {

/// Sound that comes out as late as it is long.
struct Delay {
    explicit Delay(size_t length) : Air(length) {}
    float Out() const { return Air[At]; }
    // Within one sample `Out` is read before `In`; the other way round, the sound would arrive one
    // sample early.
    void In(float value) {
        Air[At] = value;
        if (++At == Air.size()) At = 0;
    }
    std::vector<float> Air;
    size_t At = 0;
};

/// Spreads a sound over time and changes nothing else.
struct Diffuser : Delay {
    using Delay::Delay;
    float Pass(float value) {
        // The same 0.6 goes forward and back. If the two differed, some frequencies would come out
        // louder than others.
        const float late = Out(), out = late - 0.6f * value;
        In(value + 0.6f * out);
        return out;
    }
};

/// A way between two walls: duller and quieter each time.
struct Way : Delay {
    // A longer way loses more per trip, so that they fade together: with a `time` of 1 s, 1117
    // samples leave 0.84 and 2999 leave 0.63.
    Way(size_t length, double time) : Delay(length), Gain(float(std::pow(0.001, double(length) / (time * Rate)))) {}
    float Arrive(float follow) {
        Low += (Out() - Low) * follow;
        return Low * Gain;
    }
    float Gain, Low = 0;
};

}  // namespace

Stereo Hall(const Stereo& played, double size, double time, double damping, double delay) {
    // Diffusers, then eight ways that all feed each other. Their lengths have no common divisor.
    constexpr int Lengths[] = {1117, 1307, 1543, 1787, 2039, 2333, 2659, 2999}, Diffusers[] = {149, 223, 367, 521};
    std::vector<Way> ways;
    for (const int length : Lengths) ways.emplace_back(size_t(length * size), time);
    std::array<std::vector<Diffuser>, 2> diffusers;
    for (auto& side : diffusers)
        for (const int length : Diffusers) side.emplace_back(size_t(length * std::sqrt(size)) + 1);
    const float follow = Follow(damping);
    const size_t late = Samples(delay), length = std::max(played.Left.Size(), played.Right.Size()) + Samples(time);

    Stereo hall{Signal(), Signal()};
    hall.Each([length](Signal& side) { side.Values.resize(length); });
    // `i` starts at `late`, so the difference cannot wrap below zero. A mono sound gives silence
    // on the right, yet the ways carry it to both sides.
    const auto in = [late](const Signal& side, size_t i) { return i - late < side.Size() ? side.Values[i - late] : 0; };
    for (size_t i = late; i < length; ++i) {
        std::array<float, 2> sides{in(played.Left, i), in(played.Right, i)};
        for (size_t side = 0; side < 2; ++side)
            for (Diffuser& diffuser : diffusers[side]) sides[side] = diffuser.Pass(sides[side]);
        std::array<float, 8> arrived;
        float sum = 0;
        // The eight ways are read before any is written, since what goes back needs the whole sum.
        for (size_t j = 0; j < ways.size(); ++j) sum += arrived[j] = ways[j].Arrive(follow);
        hall.Left.Values[i] = arrived[0] - arrived[2] + arrived[4] - arrived[6];
        hall.Right.Values[i] = arrived[1] - arrived[3] + arrived[5] - arrived[7];
        // Taking off a quarter of the sum keeps the energy: a lone 1 comes back as 0.75 and seven
        // times −0.25, whose squares add up to 1. So only the losses inside the ways let the hall
        // die away.
        for (size_t j = 0; j < ways.size(); ++j) ways[j].In(arrived[j] - sum / 4 + sides[j % 2] / 2);
    }
    return hall;
}

// ---- two channels ----

Stereo& Stereo::Add(const Signal& signal, double at, double gain, double pan) {
    // In the middle both gains come to 1; at −1 the left has 1.414 and the right 0.
    const double angle = (pan + 1) * Pi / 4;  // equal power everywhere
    Left.Add(signal, at, gain * std::cos(angle) * std::sqrt(2));
    Right.Add(signal, at, gain * std::sin(angle) * std::sqrt(2));
    return *this;
}

Stereo& Stereo::Add(const Stereo& other, double at, double gain) {
    Left.Add(other.Left, at, gain);
    Right.Add(other.Right, at, gain);
    return *this;
}

Stereo& Stereo::Loop(double seconds) {
    return Each([seconds](Signal& side) { side.Loop(seconds); });
}

}  // namespace content::synth
