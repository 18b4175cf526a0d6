/*
 * Computes in a plain way the pixels that each demosaicing algorithm should give for a mosaic.
 * Demosaic picks the function; variants that should give equal pixels share one. The functions
 * return the rows from top to bottom at the mosaic's depth, and Demosaic then drops the low byte
 * if narrower elements are wanted. Only the weighted directional method narrows while it computes.
 * Truncating divisions, their order and the border rules are all part of the expected result.
 */
#include <tests/kernels/Reference.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdlib>

namespace Reference {

namespace {

using Image = std::vector<Pixel>;

/// One plane of numbers.
template <class Number>
struct Plane
{
    Plane(const Mosaic& mosaic)
        : width(mosaic.width)
        , numbers(std::size_t(mosaic.height) * mosaic.width)
    {}
    Number& operator()(int y, int x) { return numbers.at(std::size_t(y) * width + x); }
    int width;
    std::vector<Number> numbers;
};

int& Channel(Pixel& pixel, char colour) { return colour == 'B' ? pixel.blue : colour == 'G' ? pixel.green : pixel.red; }

template <class Find>
Image EveryPixel(const Mosaic& mosaic, Find&& find)
{
    Image image;
    for (int y = 0; y < mosaic.height; ++y)
        for (int x = 0; x < mosaic.width; ++x)
            image.push_back(find(y, x));
    return image;
}

// Takes red and blue from the 2 x 2 cell around the pixel: (3, 5) uses rows 2 and 3, columns 4 and
// 5. Red and blue sites get the truncated mean of both greens, so 11 and 14 give 12. The whole
// cell is read, so height and width have to be even.
Pixel ReplicatedCell(const Mosaic& mosaic, int y, int x)
{
    Pixel pixel;
    int greens = 0;
    for (int row = y / 2 * 2; row < y / 2 * 2 + 2; ++row)
        for (int column = x / 2 * 2; column < x / 2 * 2 + 2; ++column)
            if (mosaic.Colour(row, column) == 'G')
                greens += mosaic.At(row, column);
            else
                Channel(pixel, mosaic.Colour(row, column)) = mosaic.At(row, column);
    pixel.green = mosaic.Colour(y, x) == 'G' ? mosaic.At(y, x) : greens / 2;
    return pixel;
}

// The window has the pixel at its top left. Wherever it starts, it covers one red, one blue and
// two greens, so only green needs halving.
Image Window2x2(const Mosaic& mosaic)
{
    Image image = EveryPixel(mosaic, [&](int y, int x) {
        if (y == mosaic.height - 1 || x == mosaic.width - 1)
            return Pixel{};
        Pixel pixel;
        for (int row : {y, y + 1})
            for (int column : {x, x + 1})
                Channel(pixel, mosaic.Colour(row, column)) += mosaic.At(row, column);
        pixel.green /= 2;
        return pixel;
    });
    // Columns come first: the last row is then copied from a row whose last pixel is already
    // filled in, which also settles the corner.
    for (int y = 0; y < mosaic.height - 1; ++y)
        image[std::size_t(y + 1) * mosaic.width - 1] = image[std::size_t(y + 1) * mosaic.width - 2];
    std::copy_n(image.end() - 2 * mosaic.width, mosaic.width, image.end() - mosaic.width);
    return image;
}

// Means take in only neighbours inside the mosaic. With pairwise set, an inner green is a mean of
// two means and truncates twice: 1 and 2 above and below, 3 and 2 at the sides give (1 + 2) / 2 =
// 1, whereas all four at once give 8 / 4 = 2.
Image Bilinear(const Mosaic& mosaic, bool pairwise)
{
    return EveryPixel(mosaic, [&](int y, int x) {
        const bool up = y != 0, down = y != mosaic.height - 1, left = x != 0, right = x != mosaic.width - 1;
        const auto mean = [&](std::vector<std::pair<int, int>> steps) {
            int sum = 0, count = 0;
            for (auto [dy, dx] : steps)
                if ((dy < 0 ? up : dy > 0 ? down : true) && (dx < 0 ? left : dx > 0 ? right : true)) {
                    sum += mosaic.At(y + dy, x + dx);
                    ++count;
                }
            return sum / count;
        };
        const int vertical = mean({{-1, 0}, {1, 0}}), horizontal = mean({{0, -1}, {0, 1}});
        const int diagonal = mean({{-1, -1}, {-1, 1}, {1, -1}, {1, 1}});
        const bool interior = up && down && left && right;
        const int cross = interior && pairwise ? (vertical + horizontal) / 2 : mean({{-1, 0}, {1, 0}, {0, -1}, {0, 1}});

        const char site = mosaic.Colour(y, x);
        const int own = mosaic.At(y, x);
        if (site == 'R')
            return Pixel{diagonal, cross, own};
        if (site == 'B')
            return Pixel{own, cross, diagonal};
        // x ^ 1 is the other column of the same pair, so it stays inside an even width. Beside a
        // green site it shows which colour the row carries.
        const bool redRow = mosaic.Colour(y, x ^ 1) == 'R';
        return redRow ? Pixel{vertical, own, horizontal} : Pixel{horizontal, own, vertical};
    });
}

// Three steps build on each other: replicated cells everywhere, then green refined in the inner
// rows, then red and blue spread from the inner rows' samples. What a later step does not reach
// keeps the cell's value.
Image EdgeSensing(const Mosaic& mosaic)
{
    const int height = mosaic.height, width = mosaic.width;
    Image image = EveryPixel(mosaic, [&](int y, int x) {
        Pixel pixel = ReplicatedCell(mosaic, y, x);
        pixel.green = mosaic.Colour(y, x) == 'G' ? mosaic.At(y, x) : mosaic.At(y, x ^ 1);
        return pixel;
    });
    const auto at = [&](int y, int x) -> Pixel& { return image.at(std::size_t(y) * width + x); };

    for (int y = 1; y < height - 1; ++y)
        for (int x = 0; x < width; ++x) {
            at(y, x).green = mosaic.At(y, x);
            if (mosaic.Colour(y, x) == 'G')
                continue;
            const int above = mosaic.At(y - 1, x), below = mosaic.At(y + 1, x);
            at(y, x).green = (above + below) / 2;
            if (x == 0 || x == width - 1)
                continue;
            const int left = mosaic.At(y, x - 1), right = mosaic.At(y, x + 1);
            // Green follows the direction that changes less, and a tie stays vertical: 10 above,
            // 50 below, 20 and 24 at the sides give (20 + 24) / 2 = 22.
            if (std::abs(above - below) > std::abs(left - right))
                at(y, x).green = (left + right) / 2;
        }

    for (int y = 1; y < height - 1; ++y)
        for (int x = 0; x < width; ++x) {
            const char site = mosaic.Colour(y, x);
            if (site == 'G')
                continue;
            // A sample fills the 2 x 2 block that it begins, so (2, 3) reaches rows 2 and 3,
            // columns 3 and 4. Samples of one colour lie two apart, so their blocks never overlap.
            for (int row : {y, y + 1}) {
                for (int column : {x, x + 1})
                    if (column < width)
                        Channel(at(row, column), site) = mosaic.At(y, x);
                if (x == 1)
                    Channel(at(row, 0), site) = mosaic.At(y, x);
            }
        }
    return image;
}

Image GradientCorrectedLinear(const Mosaic& mosaic)
{
    return EveryPixel(mosaic, [&](int y, int x) {
        if (std::min({y, x, mosaic.height - 1 - y, mosaic.width - 1 - x}) < 2)
            return ReplicatedCell(mosaic, y, x);
        const auto s = [&](int dy, int dx) { return mosaic.At(y + dy, x + dx); };
        const int h1 = s(0, -1) + s(0, 1), v1 = s(-1, 0) + s(1, 0), h2 = s(0, -2) + s(0, 2), v2 = s(-2, 0) + s(2, 0);
        const int d4 = s(-1, -1) + s(-1, 1) + s(1, -1) + s(1, 1);
        const auto limit = [&](int value) { return std::clamp(value, 0, mosaic.depth == 8 ? 255 : 65535); };
        const int own = s(0, 0);
        // The weights of each formula add up to its divisor, so a flat area keeps its value: with
        // 100 everywhere this is (400 + 800 - 400) / 8 = 100. Near edges the result can leave the
        // range, hence the limit.
        const int green = limit((4 * own + 2 * (h1 + v1) - (h2 + v2)) / 8);
        const int opposite = limit((12 * own + 4 * d4 - 3 * (h2 + v2)) / 16);
        const int rowColour = limit((5 * own + 4 * h1 - d4 - h2 + v2 / 2) / 8);
        const int columnColour = limit((5 * own + 4 * v1 - d4 - v2 + h2 / 2) / 8);
        switch (mosaic.Colour(y, x)) {
        case 'R':
            return Pixel{opposite, green, own};
        case 'B':
            return Pixel{own, green, opposite};
        default:
            return mosaic.Colour(y, x + 1) == 'R' ? Pixel{columnColour, own, rowColour} : Pixel{rowColour, own, columnColour};
        }
    });
}

/// Passes over whole planes, in sixteenths of a sample.
Image DirectionalFilter(const Mosaic& mosaic)
{
    const int h = mosaic.height, w = mosaic.width;
    const auto everywhere = [&](int margin, auto&& visit) {
        for (int y = margin; y < h - margin; ++y)
            for (int x = margin; x < w - margin; ++x)
                visit(y, x);
    };
    // Reflects without repeating the edge: -1 becomes 1 and n becomes n - 2. The parity stays, so
    // the reflected sample has the colour that the formulas expect.
    const auto mirror = [](int i, int n) { return i < 0 ? -i : i >= n ? 2 * n - 2 - i : i; };
    const auto s = [&](int y, int x) { return mosaic.At(mirror(y, h), mirror(x, w)); };
    const auto isGreen = [&](int y, int x) { return mosaic.Colour(y, x) == 'G'; };

    Plane<int> horizontalGreen(mosaic), verticalGreen(mosaic);
    Plane<std::int16_t> dh(mosaic), dv(mosaic), gradH(mosaic), gradV(mosaic);
    everywhere(0, [&](int y, int x) {
        int& gh = horizontalGreen(y, x);
        int& gv = verticalGreen(y, x);
        gh = gv = 16 * s(y, x);
        if (!isGreen(y, x)) {
            // Keeps the scale of sixteen: with 100 everywhere, (32 * 300 - 1600 - 1600) / 4 =
            // 1600. Nothing is clamped before the output, so greens may be negative or too large
            // until then.
            gh = (32 * (s(y, x) + s(y, x - 1) + s(y, x + 1)) - 16 * s(y, x - 2) - 16 * s(y, x + 2)) / 4;
            gv = (32 * (s(y, x) + s(y - 1, x) + s(y + 1, x)) - 16 * s(y - 2, x) - 16 * s(y + 2, x)) / 4;
        }
        // The cast keeps the low 16 bits, so with deep samples a difference of 40000 becomes
        // -25536. The choice of direction rests on these wrapped values; wider planes would change
        // the result.
        dh(y, x) = std::int16_t(16 * s(y, x) - gh);
        dv(y, x) = std::int16_t(16 * s(y, x) - gv);
    });
    everywhere(0, [&](int y, int x) {
        gradH(y, x) = std::int16_t(std::abs(dh(y, x) - dh(y, x <= w - 3 ? x + 2 : x - 2)));
        gradV(y, x) = std::int16_t(std::abs(dv(y, x) - dv(y <= h - 3 ? y + 2 : y - 2, x)));
    });

    // Green starts out as the horizontal candidate, so a decision of 1 needs no write below. 0
    // stands for vertical and 2 for the mean of both.
    Plane<int> green = horizontalGreen, decision(mosaic);
    std::fill(decision.numbers.begin(), decision.numbers.end(), 2);
    everywhere(1, [&](int y, int x) {
        const bool ringRow = y == 1 || y == h - 2, ringColumn = x == 1 || x == w - 2;
        // The corners of this ring keep the horizontal green but a decision of 2, which the last
        // pass over red and blue reads.
        if (ringRow && ringColumn)
            return;
        const auto about = [](int centre, int step, int n) { // what lies outside is taken from the other side of the centre
            return centre + step < 0 || centre + step >= n ? centre - step : centre + step;
        };
        const auto at = [&](Plane<std::int16_t>& plane, int dy, int dx) { return int(plane(about(y, dy, h), about(x, dx, w))); };
        // gradH compares a column with the one two further right, so offsets -2 and 0 cover both
        // sides of the centre and -1 straddles it. sv is the same sum with rows and columns
        // exchanged.
        int sh = 3 * (at(gradH, 0, -2) + at(gradH, 0, 0)) + at(gradH, -1, -1) + at(gradH, 1, -1) + at(gradH, -2, -2) +
                 at(gradH, -2, 0) + at(gradH, 2, -2) + at(gradH, 2, 0);
        int sv = 3 * (at(gradV, -2, 0) + at(gradV, 0, 0)) + at(gradV, -1, -1) + at(gradV, -1, 1) + at(gradV, -2, -2) +
                 at(gradV, -2, 2) + at(gradV, 0, -2) + at(gradV, 0, 2);
        // Only inside the ring are the sums cut to 16 bits; on the ring they are compared in full,
        // so the two cases cannot be merged.
        if (!ringRow) {
            sh = std::int16_t(sh);
            sv = std::int16_t(sv);
        }
        int& m = decision(y, x);
        // The ring has to choose, and a tie goes to vertical. Inside, a direction wins only if its
        // sum is less than half the other: 10 against 25 is horizontal, 10 against 15 takes both.
        if (ringRow || ringColumn)
            m = sh < sv ? 1 : 0;
        else
            m = 2 * sh < sv ? 1 : 2 * sv < sh ? 0 : 2;
        if (m == 0)
            green(y, x) = verticalGreen(y, x);
        else if (m == 2)
            green(y, x) = (horizontalGreen(y, x) + verticalGreen(y, x)) / 2;
    });
    // The outermost rows keep the horizontal green, the outermost columns take the vertical one,
    // and the corners go with the columns.
    for (int y = 0; y < h; ++y) {
        green(y, 0) = verticalGreen(y, 0);
        green(y, w - 1) = verticalGreen(y, w - 1);
    }

    // k[0] is the colour of the even columns' red or blue samples, k[1] that of the odd columns'.
    std::array<Plane<int>, 2> k{Plane<int>(mosaic), Plane<int>(mosaic)};
    everywhere(0, [&](int y, int x) {
        if (!isGreen(y, x))
            k[x % 2](y, x) = 16 * s(y, x);
    });
    // The plane of the colour measured in row y: if the row begins with green, that colour sits in
    // the odd columns.
    const auto carriedByRow = [&](int y) { return isGreen(y, 0) ? 1 : 0; };
    const auto carriedByColumn = [](int x) { return x % 2; };
    everywhere(1, [&](int y, int x) {
        if (!isGreen(y, x))
            return;
        // Averages colour minus green at two sites where the colour was measured and adds the
        // green of this one: differences of 40 and 21 add 61 / 2 = 30. Green has to be final by
        // now.
        const auto fill = [&](int colour, int y1, int x1, int y2, int x2) {
            const int sum = (k[colour](y1, x1) - green(y1, x1)) + (k[colour](y2, x2) - green(y2, x2));
            k[colour](y, x) = green(y, x) + sum / 2;
        };
        fill(carriedByRow(y), y, x - 1, y, x + 1);
        fill(1 - carriedByRow(y), y - 1, x, y + 1, x);
    });
    const auto copy = [&](int colour, int y, int x, int fromY, int fromX) {
        k[colour](y, x) = green(y, x) + k[colour](fromY, fromX) - green(fromY, fromX);
    };
    // The outer rows take the colour they do not carry from the row inside, which the pass above
    // has completed where needed. A green site then gets the carried colour from a measured
    // neighbour in its own row.
    for (int x = 1; x < w - 1; ++x)
        for (int y : {0, h - 1}) {
            copy(1 - carriedByRow(y), y, x, y == 0 ? 1 : h - 2, x);
            if (isGreen(y, x))
                copy(carriedByRow(y), y, x, y, x % 2 ? x - 1 : x + 1);
        }
    // Must follow the loop over the outer rows: the corners copy from pixels such as (0, 1), which
    // that loop has just completed.
    for (int y = 0; y < h; ++y)
        for (int x : {0, w - 1}) {
            copy(1 - carriedByColumn(x), y, x, y, x == 0 ? 1 : w - 2);
            if (isGreen(y, x))
                copy(carriedByColumn(x), y, x, y % 2 ? y - 1 : y + 1, x);
        }
    // What is left is blue at red sites and red at blue ones. Their four neighbours are green
    // sites that have both colours by now, and the decision made for green says which of them
    // count.
    everywhere(1, [&](int y, int x) {
        if (isGreen(y, x))
            return;
        Plane<int>&present = k[x % 2], &target = k[1 - x % 2];
        const auto difference = [&](int row, int column) { return target(row, column) - present(row, column); };
        const int sides = difference(y, x - 1) + difference(y, x + 1), ends = difference(y - 1, x) + difference(y + 1, x);
        const int m = decision(y, x);
        target(y, x) = present(y, x) + (m == 1 ? sides / 2 : m == 0 ? ends / 2 : (sides + ends) / 4);
    });

    return EveryPixel(mosaic, [&](int y, int x) {
        const auto output = [&](int value) { return std::clamp(value >> 4, 0, mosaic.depth == 8 ? 255 : 65535); };
        const bool blueInEvenColumns = mosaic.Colour(0, 0) == 'B' || mosaic.Colour(1, 0) == 'B';
        return Pixel{output(k[blueInEvenColumns ? 0 : 1](y, x)), output(green(y, x)), output(k[blueInEvenColumns ? 1 : 0](y, x))};
    });
}

/// Rounds to narrower elements in its own way.
Image WeightedDirectional(const Mosaic& mosaic, bool narrow)
{
    const int h = mosaic.height, w = mosaic.width;
    // Unlike the mirror of the directional filter, this one repeats the edge at the far end: n
    // becomes n - 1, while -1 still becomes 1.
    const auto mirror = [](int i, int n) { return i < 0 ? -i : i >= n ? 2 * n - 1 - i : i; };
    const auto s = [&](int y, int x) { return mosaic.At(mirror(y, h), mirror(x, w)); };
    // Narrowing rounds to the nearest: 384 gives (384 + 128) >> 8 = 2. The clamp is needed at the
    // top, where 65535 would give 256.
    const auto store = [&](int value) {
        return narrow ? std::clamp((value + 128) >> 8, 0, 255) : std::clamp(value, 0, mosaic.depth == 8 ? 255 : 65535);
    };

    // Holds green as it goes to the output. The second pass reads neighbours on all sides, so the
    // plane has to be complete first.
    Plane<int> stored(mosaic);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            if (mosaic.Colour(y, x) == 'G') {
                stored(y, x) = store(s(y, x));
                continue;
            }
            const float m = s(y, x), n = s(y - 1, x), so = s(y + 1, x), we = s(y, x - 1), e = s(y, x + 1);
            const float nn = s(y - 2, x), ss = s(y + 2, x), ww = s(y, x - 2), ee = s(y, x + 2);
            const float dv = std::fabs(n - so), dh = std::fabs(we - e);
            // The 1 in the divisor keeps the weight finite in flat areas. Differences of 3 and 0
            // give 1 / 4, so a direction counts less the more it changes.
            const float wn = 1 / (1 + (std::fabs(m - nn) + dv)), ws = 1 / (1 + (std::fabs(m - ss) + dv));
            const float wwest = 1 / (1 + (std::fabs(m - ww) + dh)), weast = 1 / (1 + (std::fabs(m - ee) + dh));
            const auto weighted = [&](float neighbour, float far, float weight) {
                return (neighbour + 0.5f * (m - far)) * weight;
            };
            const float sum = weighted(so, ss, ws) + weighted(n, nn, wn) + weighted(we, ww, wwest) + weighted(e, ee, weast);
            const float g = sum / (ws + wn + wwest + weast);
            stored(y, x) = store(int(g >= 0 ? std::floor(g + 0.5f) : std::ceil(g - 0.5f)));
        }

    return EveryPixel(mosaic, [&](int y, int x) {
        // Scales the stored green back to the mosaic's range, so red and blue build on the rounded
        // value: 800 is stored as 3 and comes back as 768.
        const auto green = [&](int row, int column) { return stored(mirror(row, h), mirror(column, w)) * (narrow ? 256 : 1); };
        const auto difference = [&](int row, int column) { return s(row, column) - green(row, column); };
        const int g = green(y, x), m = s(y, x);
        int red, blue;
        if (mosaic.Colour(y, x) == 'G') {
            // g has to stay inside the dividend: with g = 10 and differences adding up to -3 this
            // is (20 - 3) / 2 = 8, whereas halving the differences alone would give 10 - 1 = 9.
            const int horizontal = (2 * g + difference(y, x - 1) + difference(y, x + 1)) / 2;
            const int vertical = (2 * g + difference(y - 1, x) + difference(y + 1, x)) / 2;
            const bool redRow = mosaic.Colour(y, mirror(x - 1, w)) == 'R';
            red = redRow ? horizontal : vertical;
            blue = redRow ? vertical : horizontal;
        } else {
            const int diagonal = (4 * g + difference(y - 1, x - 1) + difference(y - 1, x + 1) + difference(y + 1, x - 1) +
                                  difference(y + 1, x + 1)) /
                                 4;
            red = mosaic.Colour(y, x) == 'R' ? m : diagonal;
            blue = mosaic.Colour(y, x) == 'R' ? diagonal : m;
        }
        // Green is taken as stored; passing it through store again would narrow it twice.
        return Pixel{store(blue), stored(y, x), store(red)};
    });
}

struct Step
{
    int dy, dx;
};

// Measures how much the samples change in eight directions and weights those below a threshold by
// their distance from it. A missing colour is the site's own sample plus the weighted mean of that
// colour minus the weighted mean of the own one.
Image VariableGradients(const Mosaic& mosaic)
{
    // In the order north, south, east, west, north-east, south-west, south-east, north-west: the pairs of samples whose
    // differences make up the gradients.
    struct Pair
    {
        int weight;
        Step a, b;
    };
    using Gradient = std::vector<Pair>;
    // Both samples of a pair have the same colour, here and in the two tables below, so a gradient
    // never mixes colours. The axes serve green sites and the others alike.
    static const Gradient axes[] = {
        {{2, {-2, 0}, {0, 0}},
         {2, {-1, 0}, {1, 0}},
         {1, {-2, -1}, {0, -1}},
         {1, {-2, 1}, {0, 1}},
         {1, {-1, -1}, {1, -1}},
         {1, {-1, 1}, {1, 1}}},
        {{2, {2, 0}, {0, 0}},
         {2, {1, 0}, {-1, 0}},
         {1, {2, -1}, {0, -1}},
         {1, {2, 1}, {0, 1}},
         {1, {1, -1}, {-1, -1}},
         {1, {1, 1}, {-1, 1}}},
        {{2, {0, 2}, {0, 0}},
         {2, {0, 1}, {0, -1}},
         {1, {-1, 2}, {-1, 0}},
         {1, {1, 2}, {1, 0}},
         {1, {-1, 1}, {-1, -1}},
         {1, {1, 1}, {1, -1}}},
        {{2, {0, -2}, {0, 0}},
         {2, {0, -1}, {0, 1}},
         {1, {-1, -2}, {-1, 0}},
         {1, {1, -2}, {1, 0}},
         {1, {-1, -1}, {-1, 1}},
         {1, {1, -1}, {1, 1}}},
    };
    static const Gradient greenDiagonals[] = {
        {{1, {-2, 2}, {0, 0}}, {1, {-1, 1}, {1, -1}}, {1, {-2, 1}, {0, -1}}, {1, {-1, 2}, {1, 0}}},
        {{1, {2, -2}, {0, 0}}, {1, {1, -1}, {-1, 1}}, {1, {2, -1}, {0, 1}}, {1, {1, -2}, {-1, 0}}},
        {{1, {2, 2}, {0, 0}}, {1, {1, 1}, {-1, -1}}, {1, {2, 1}, {0, -1}}, {1, {1, 2}, {-1, 0}}},
        {{1, {-2, -2}, {0, 0}}, {1, {-1, -1}, {1, 1}}, {1, {-2, -1}, {0, 1}}, {1, {-1, -2}, {1, 0}}},
    };
    static const Gradient colourDiagonals[] = {
        {{1, {-2, 2}, {0, 0}},
         {1, {-1, 1}, {1, -1}},
         {1, {-1, 0}, {0, -1}},
         {1, {0, 1}, {1, 0}},
         {1, {-2, 1}, {1, 0}},
         {1, {-1, 2}, {0, 1}}},
        {{1, {2, -2}, {0, 0}},
         {1, {1, -1}, {-1, 1}},
         {1, {1, 0}, {0, 1}},
         {1, {0, -1}, {-1, 0}},
         {1, {2, -1}, {-1, 0}},
         {1, {1, -2}, {0, -1}}},
        {{1, {2, 2}, {0, 0}},
         {1, {1, 1}, {-1, -1}},
         {1, {0, 1}, {0, -1}},
         {1, {0, 1}, {-1, 0}},
         {1, {2, 1}, {1, 0}},
         {1, {1, 2}, {0, 1}}},
        {{1, {-2, -2}, {0, 0}},
         {1, {-1, -1}, {1, 1}},
         {1, {0, -1}, {0, 1}},
         {1, {0, -1}, {1, 0}},
         {1, {-2, -1}, {-1, 0}},
         {1, {-1, -2}, {0, -1}}},
    };

    // The samples whose mean is a direction's estimate. At a green site: of green, of the column's colour, of the row's colour.
    // At the others: of the site's own colour, of green, of the diagonal neighbours' colour.
    using Samples = std::vector<Step>;
    static const std::array<Samples, 3> atGreen[] = {
        {Samples{{0, 0}, {-2, 0}}, {{-1, 0}}, {{0, -1}, {0, 1}, {-2, -1}, {-2, 1}}},
        {Samples{{0, 0}, {2, 0}}, {{1, 0}}, {{0, -1}, {0, 1}, {2, -1}, {2, 1}}},
        {Samples{{0, 0}, {0, 2}}, {{-1, 0}, {1, 0}, {-1, 2}, {1, 2}}, {{0, 1}}},
        {Samples{{0, 0}, {0, -2}}, {{-1, 0}, {1, 0}, {-1, -2}, {1, -2}}, {{0, -1}}},
        {Samples{{-1, 1}}, {{-1, 0}, {-1, 2}}, {{0, 1}, {-2, 1}}},
        {Samples{{1, -1}}, {{1, 0}, {1, -2}}, {{0, -1}, {2, -1}}},
        {Samples{{1, 1}}, {{1, 0}, {1, 2}}, {{0, 1}, {2, 1}}},
        {Samples{{-1, -1}}, {{-1, 0}, {-1, -2}}, {{0, -1}, {-2, -1}}},
    };
    static const std::array<Samples, 3> atColour[] = {
        {Samples{{0, 0}, {-2, 0}}, {{-1, 0}}, {{-1, -1}, {-1, 1}}},
        {Samples{{0, 0}, {2, 0}}, {{1, 0}}, {{1, -1}, {1, 1}}},
        {Samples{{0, 0}, {0, 2}}, {{0, 1}}, {{-1, 1}, {1, 1}}},
        {Samples{{0, 0}, {0, -2}}, {{0, -1}}, {{-1, -1}, {1, -1}}},
        {Samples{{0, 0}, {-2, 2}}, {{-1, 0}, {0, 1}, {-2, 1}, {-1, 2}}, {{-1, 1}}},
        {Samples{{0, 0}, {2, -2}}, {{1, 0}, {0, -1}, {2, -1}, {1, -2}}, {{1, -1}}},
        {Samples{{0, 0}, {2, 2}}, {{1, 0}, {0, 1}, {2, 1}, {1, 2}}, {{1, 1}}},
        {Samples{{0, 0}, {-2, -2}}, {{-1, 0}, {0, -1}, {-2, -1}, {-1, -2}}, {{-1, -1}}},
    };

    return EveryPixel(mosaic, [&](int y, int x) {
        // The samples reach only two pixels away, yet a border of four is left to the replicated
        // cell.
        if (std::min({y, x, mosaic.height - 1 - y, mosaic.width - 1 - x}) < 4)
            return ReplicatedCell(mosaic, y, x);
        const auto s = [&](Step step) { return std::int64_t(mosaic.At(y + step.dy, x + step.dx)); };
        const char site = mosaic.Colour(y, x);
        const bool isGreen = site == 'G';

        std::array<std::int64_t, 8> gradients{};
        for (int i = 0; i < 8; ++i) {
            const Gradient& gradient = i < 4 ? axes[i] : isGreen ? greenDiagonals[i - 4] : colourDiagonals[i - 4];
            for (const Pair& pair : gradient)
                gradients[i] += pair.weight * std::abs(s(pair.a) - s(pair.b));
            gradients[i] *= i < 4 ? 128 : 181;
        }
        const auto [smallest, largest] = std::minmax_element(gradients.begin(), gradients.end());
        // The smallest plus half the largest: 100 and 600 give 400, so a gradient of 100 gets the
        // weight 300. Some direction lies below the threshold unless all gradients are zero.
        const std::int64_t threshold = (*largest + 2 * *smallest) / 2;

        std::int64_t weights = 0;
        std::array<std::int64_t, 3> sums{};
        for (int i = 0; i < 8; ++i) {
            if (gradients[i] >= threshold)
                continue;
            const std::int64_t weight = threshold - gradients[i];
            weights += weight;
            for (int part = 0; part < 3; ++part) {
                const Samples& samples = (isGreen ? atGreen : atColour)[i][part];
                std::int64_t sum = 0;
                for (Step step : samples)
                    sum += s(step);
                // Multiplying first keeps the fraction of the mean. With 16-bit samples the
                // product can outgrow 32 bits, hence the wide type.
                sums[part] += sum * weight / std::int64_t(samples.size());
            }
        }
        const auto estimate = [&](int part, Step otherwise) {
            // Happens only where all gradients are zero. An adjacent sample of the wanted colour
            // then serves as the estimate, and the division by zero below is avoided.
            if (weights == 0)
                return int(s(otherwise));
            return int(
                std::clamp<std::int64_t>(s({0, 0}) + (sums[part] - sums[0]) / weights, 0, mosaic.depth == 8 ? 255 : 65535));
        };
        const int own = mosaic.At(y, x);
        if (isGreen) {
            const int column = estimate(1, {-1, 0}), row = estimate(2, {0, -1});
            return mosaic.Colour(y, x + 1) == 'B' ? Pixel{row, own, column} : Pixel{column, own, row};
        }
        const int green = estimate(1, {-1, 0}), diagonal = estimate(2, {-1, -1});
        return site == 'R' ? Pixel{diagonal, green, own} : Pixel{own, green, diagonal};
    });
}

} // namespace

std::vector<Pixel> Demosaic(const Mosaic& mosaic, Vexmora::DemosaicAlgorithm algorithm, int elementDepth)
{
    using enum Vexmora::DemosaicAlgorithm;
    const bool narrow = elementDepth < mosaic.depth;
    const bool beginsWithGreen = mosaic.Colour(0, 0) == 'G';
    Image image;
    switch (algorithm) {
    case Replicate2x2:
    case Replicate2x2Parallel:
        image = EveryPixel(mosaic, [&](int y, int x) { return ReplicatedCell(mosaic, y, x); });
        break;
    // The enumerators brought in by using enum hide the functions of the same name, so both are
    // spelled out with their scope.
    case Vexmora::DemosaicAlgorithm::Window2x2:
        image = Reference::Window2x2(mosaic);
        break;
    case Vexmora::DemosaicAlgorithm::Bilinear:
    case BilinearEvenRows:
    case BilinearOddRows:
        // These variants average green pairwise only if the mosaic does not begin with green; the
        // parallel one does so in either case.
        image = Reference::Bilinear(mosaic, !beginsWithGreen);
        break;
    case BilinearParallel:
        image = Reference::Bilinear(mosaic, true);
        break;
    case Vexmora::DemosaicAlgorithm::EdgeSensing:
        image = Reference::EdgeSensing(mosaic);
        break;
    case Vexmora::DemosaicAlgorithm::GradientCorrectedLinear:
    case GradientCorrectedLinearParallel:
        image = Reference::GradientCorrectedLinear(mosaic);
        break;
    case Vexmora::DemosaicAlgorithm::DirectionalFilter:
    case DirectionalFilterParallel:
        image = Reference::DirectionalFilter(mosaic);
        break;
    case Vexmora::DemosaicAlgorithm::WeightedDirectional:
        // Returns at once, as the result is already narrowed and must not be shifted again.
        return Reference::WeightedDirectional(mosaic, narrow);
    case VNG:
    case VNGParallel:
        image = VariableGradients(mosaic);
        break;
    }
    // Drops the low byte without rounding, so 511 gives 1; this fits 16-bit samples that go to
    // 8-bit elements.
    if (narrow)
        for (Pixel& pixel : image)
            pixel = {pixel.blue >> 8, pixel.green >> 8, pixel.red >> 8};
    return image;
}

} // namespace Reference
