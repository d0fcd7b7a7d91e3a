#pragma once

// A colour of the spatial picture. All parts go from 0 to 1.
struct ColorF {
    float red = 1;
    float green = 1;
    float blue = 1;

    struct hsl {
        float hue; // of a whole turn
        float saturation;
        float lightness;
    };

    static ColorF from_bytes(int red, int green, int blue)
    {
        return {red / 255.0f, green / 255.0f, blue / 255.0f};
    }
    static ColorF from_hsl(const hsl &color); // to a hundredth of a degree, and of the other two
    hsl to_hsl() const;

    // The same hue with the given lightness, and nearer to a pure colour by the given share.
    ColorF saturated(float share, float lightness) const;
    ColorF over(const ColorF &below, float weight) const;

    bool operator==(const ColorF &) const = default;
};

constexpr ColorF black{0, 0, 0};
