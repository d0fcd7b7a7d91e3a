#include "rows.h"

#include <QDir>
#include <QSaveFile>
#include <QtEndian>
#include <QtMath>

// Makes the sounds of the suite from sounds.txt:
//     sounds <list> <application folder>

static const int rate = 44100;
static const int step = rate / 10; // from one note to the next

class sound
{
public:
    // Adds one partial tone that fades away: frequency in Hz, half of it is gone after "half" seconds.
    void add_tone(int at, qreal frequency, qreal strength, qreal half, qreal bend = 0)
    {
        const int length = int(half * rate * 9);
        reserve(at + length);
        qreal phase = 0;
        for (int i = 0; i < length; ++i) {
            phase += 2 * M_PI * frequency * qPow(2, bend * i / rate) / rate;
            const qreal attack = qMin(1.0, i / (0.003 * rate));
            m_samples[at + i] += qSin(phase) * strength * attack * qPow(0.5, i / (half * rate));
        }
    }

    // A short breath of noise; "dark" takes its highs away.
    void add_noise(int at, qreal strength, qreal half, qreal dark, quint32 seed)
    {
        const int length = int(half * rate * 9);
        reserve(at + length);
        qreal last = 0;
        for (int i = 0; i < length; ++i) {
            seed = seed * 1664525 + 1013904223;
            last += ((seed >> 8) / qreal(1 << 23) - 1 - last) * (1 - dark);
            m_samples[at + i] += last * strength * qPow(0.5, i / (half * rate));
        }
    }

    QByteArray wave() const
    {
        qreal loudest = 0.01;
        for (const qreal sample : m_samples)
            loudest = qMax(loudest, qAbs(sample));
        QByteArray data(m_samples.size() * 2, Qt::Uninitialized);
        for (int i = 0; i < m_samples.size(); ++i)
            qToLittleEndian<qint16>(qint16(m_samples[i] / loudest * 22000), data.data() + 2 * i);
        const auto number = [](quint32 value, int bytes) {
            const quint32 little = qToLittleEndian(value);
            return QByteArray(reinterpret_cast<const char *>(&little), bytes);
        };
        return "RIFF" + number(36 + data.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2)
            + number(rate, 4) + number(rate * 2, 4) + number(2, 2) + number(16, 2) + "data"
            + number(data.size(), 4) + data;
    }

private:
    void reserve(int length)
    {
        if (m_samples.size() < length)
            m_samples.resize(length);
    }

    QVector<qreal> m_samples;
};

static qreal frequency_of(const QString &note) // "A4"
{
    static const QString names = "C D EF G A B";
    return 440 * qPow(2, (names.indexOf(note[0]) - 9) / 12.0 + note.mid(1).toInt() - 4);
}

static void strike(sound &sound, const QString &instrument, int at, qreal frequency)
{
    if (instrument == "bell") {
        sound.add_tone(at, frequency, 1, 0.09);
        sound.add_tone(at, frequency * 2.01, 0.35, 0.06);
        sound.add_tone(at, frequency * 3.9, 0.12, 0.03);
    } else {
        sound.add_tone(at, frequency, 1, 0.035);
        sound.add_tone(at, frequency * 3.93, 0.25, 0.012);
    }
}

static void count(sound &sound, int value)
{
    int at = 0;
    for (int i = 0; i < value / 1000; ++i, at += step)
        strike(sound, "wood", at, frequency_of("G4"));
    for (int i = 0; i < value % 1000 / 200; ++i, at += step)
        strike(sound, "wood", at, frequency_of("E5"));
}

static void type(sound &sound, const QString &theme, int shade)
{
    const qreal tune = 1 + 0.09 * shade;
    if (theme == "click") {
        sound.add_noise(0, 1, 0.0016, 0.2, shade);
        sound.add_tone(0, 2300 * tune, 0.5, 0.003);
        sound.add_noise(rate / 16, 0.4, 0.0012, 0.3, shade + 9);
    } else if (theme == "typewriter") {
        sound.add_noise(0, 1.4, 0.004, 0.55, shade);
        sound.add_tone(0, 170 * tune, 0.9, 0.012);
        sound.add_tone(0, 3100 * tune, 0.3, 0.008);
        sound.add_noise(rate / 22, 0.6, 0.003, 0.4, shade + 9);
    } else if (theme == "beam") {
        sound.add_tone(0, 2600 * tune, 1, 0.035, -14);
        sound.add_tone(0, 1300 * tune, 0.5, 0.03, -12);
    } else {
        for (int i = 0; i < 3; ++i)
            sound.add_tone(i * rate / 45, 1400 * tune * (1 + 0.5 * i), 0.8, 0.018, 3);
    }
}

static sound make(const QStringList &words)
{
    static const QStringList themes = {"click", "typewriter", "beam", "sparkle"};
    sound sound;
    if (themes.contains(words[0])) {
        type(sound, words[0], words[1].toInt());
        return sound;
    }
    if (words[0] == "count") {
        count(sound, words[1].toInt());
        return sound;
    }
    int at = 0;
    for (const QString &note : words.mid(1)) {
        if (note.startsWith('-')) {
            at += note.mid(1).toInt() * step;
            continue;
        }
        strike(sound, words[0], at, frequency_of(note));
        at += step;
    }
    return sound;
}

int main(int argc, char *argv[])
{
    if (argc != 3)
        qFatal("usage: sounds <list> <application folder>");
    for (const QString &line : read_lines(argv[1]))
        for (const row_t &row :
            expand_row({line.section(' ', 0, 0), line.section(' ', 1).split(' ', Qt::SkipEmptyParts)})) {
            const QString path = QDir(argv[2]).filePath(row.name + ".wav");
            QDir().mkpath(QFileInfo(path).path());
            QSaveFile file(path);
            if (!file.open(QIODevice::WriteOnly) || file.write(make(row.words).wave()) < 0 || !file.commit())
                qFatal("%s cannot be written", qPrintable(path));
        }
}
