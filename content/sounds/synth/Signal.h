#pragma once
// The synthesiser. A signal is one channel of sound; its operations change it in place and return it, so that a recipe
// reads in the order in which the sound is made:
//
//     Noise(0.3).LowPass(900).Shape({{0, 0}, {0.01, 1}, {0.3, 0}})
//
// Times are seconds, frequencies Hz.
#include <cstddef>
#include <initializer_list>
#include <type_traits>
#include <vector>

namespace content::synth {

constexpr int Rate = 44100;  ///< Values a second.
constexpr double Pi = 3.14159265358979, Turn = 2 * Pi;

double FromDecibels(double decibels);

class Signal;

/// A value over time: a number that stays, a line through points, or a signal. Between two points above zero it moves
/// by equal ratios, as pitch and loudness are heard; otherwise in a straight line. A point that is not later than the
/// one before it is left out: so a short note needs no shape of its own.
class Line {
public:
    struct Point {
        double Time, Value;
    };

    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    Line(Number value) : _value(float(value)) {}
    Line(std::initializer_list<Point> points);
    Line(const Signal& signal);

    float operator[](size_t i) const {
        return _values.empty() ? _value : _values[i < _values.size() ? i : _values.size() - 1];
    }
    bool Moves() const { return !_values.empty(); }

    /// Stretched by a hair, so that an oscillator that follows it makes whole cycles: its loop has no seam.
    Line InWholeCycles(double seconds) const;

private:
    float _value = 0;
    std::vector<float> _values;
};

/// One way in which a body rings.
struct Mode {
    double Frequency, Gain;
    double Time;  ///< Until it has fallen by 60 dB.
};

class Signal {
public:
    explicit Signal(double seconds = 0);

    std::vector<float> Values;
    size_t Size() const { return Values.size(); }
    double Seconds() const { return double(Values.size()) / Rate; }

    // ---- level and time ----
    Signal& Gain(double gain);
    Signal& Shape(const Line& gain);
    Signal& Decay(double time, double attack = 0);  ///< Falls by 60 dB in `time`, after a short rise.
    Signal& Fade(double in, double out);
    Signal& Full();  ///< Its highest peak becomes 1, so that parts mix by plain numbers.
    Signal& Add(const Signal& other, double at = 0, double gain = 1);  ///< Grows as needed.
    Signal& Tail(double seconds);                                      ///< Silence at the end, for what rings on.
    Signal& Cut(double seconds);                                       ///< To this length.
    Signal& Speed(const Line& ratio);                                  ///< Faster is higher.
    Signal& Reverse();

    // ---- tone; `q` is how narrow ----
    Signal& LowPass(const Line& frequency, double q = 0.7);
    Signal& HighPass(const Line& frequency, double q = 0.7);
    Signal& BandPass(const Line& frequency, double q = 1);
    Signal& Boost(const Line& frequency, double decibels, double q = 1);
    Signal& Pink();                    ///< From white: 3 dB less with each octave.
    Signal& Brown(double above = 20);  ///< From white: 6 dB less with each octave.
    Signal& Drive(double amount);      ///< Too loud for what it comes out of.

    // ---- bodies and rooms ----
    Signal& Ring(const std::vector<Mode>& modes);  ///< It strikes a body, and the body is heard.
    Signal& Pipe(double frequency, double feedback, double damping);
    Signal& Echo(double seconds, double gain, double damping = 3000);  ///< One wall far away.
    Signal& Room(double size, double time, double wet, double damping = 5000);

    // ---- loops ----
    /// What hangs over `seconds` is added to the start: exactly as if it had always been running. Whatever is not
    /// linear, like `Drive`, comes after it.
    Signal& Loop(double seconds);
    /// Works on a finished loop as if it had always been running; a filter would otherwise start anew at its head.
    template <class Operation>
    Signal& AllAround(Operation operation) {
        const size_t length = Size();
        Values.insert(Values.end(), Values.begin(), Values.end());
        operation(*this);
        Values.erase(Values.begin(), Values.begin() + std::ptrdiff_t(length));
        return *this;
    }

private:
    enum class Pass { Low, High, Band };
    Signal& Filter(Pass pass, const Line& frequency, double q);
};

inline Signal operator+(Signal a, const Signal& b) { return a.Add(b); }
inline Signal operator*(Signal a, double gain) { return a.Gain(gain); }
Signal operator*(Signal a, const Signal& gain);

/// Two channels, or one that is placed in the world later.
struct Stereo {
    Signal Left, Right;  ///< The right one is empty in a sound with one channel.

    Stereo() = default;
    Stereo(const Signal& mono) : Left(mono) {}
    Stereo(const Signal& left, const Signal& right) : Left(left), Right(right) {}

    bool IsMono() const { return Right.Values.empty(); }
    /// `pan` is −1 on the left and 1 on the right.
    Stereo& Add(const Signal& signal, double at = 0, double gain = 1, double pan = 0);
    Stereo& Add(const Stereo& other, double at = 0, double gain = 1);
    Stereo& Loop(double seconds);
    template <class Operation>
    Stereo& Each(Operation operation) {
        operation(Left);
        operation(Right);
        return *this;
    }
};

/// The answer of a hall alone, without what is played in it. `size` 1 is a large room, `time` how long it rings.
Stereo Hall(const Stereo& played, double size, double time, double damping = 6000, double delay = 0.01);

}  // namespace content::synth
