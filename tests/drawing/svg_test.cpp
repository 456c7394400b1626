#include "tools/drawings/svg_reader.h"

#include <gtest/gtest.h>

namespace {
struct Reading {
    std::vector<int> Lines;    // the line numbers of the reported problems
    Picture Result;

    explicit Reading(std::string_view svg) : Result(ReadSvg(svg, [this](int line, const std::string&) { Lines.push_back(line); })) {}
    const Mesh& Part(std::string_view name) const
    {
        for (const auto& part : Result.Parts) {
            if (part.Name == name)
                return part.Shape;
        }
        throw std::runtime_error("no part " + std::string(name));
    }
};

float AreaOf(const Mesh& mesh)
{
    float area = 0;
    for (size_t i = 0; i + 2 < mesh.Triangles.size(); i += 3) {
        const auto& a = mesh.Vertices[mesh.Triangles[i]];
        const auto& b = mesh.Vertices[mesh.Triangles[i + 1]];
        const auto& c = mesh.Vertices[mesh.Triangles[i + 2]];
        area += std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) / 2;
    }
    return area;
}
}

TEST(Svg, PartsStandAroundThePivotWithTheirPoints)
{
    const Reading svg(R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="-50 -40 200 80">
    <rect x="0" y="-20" width="100" height="20" fill="#ff8000"/>
    <g id="magazine" transform="translate(50 0) scale(2)"><path d="M0 0h10v10h-10z" fill="#102030"/></g>
    <circle id="point-muzzle" cx="100" cy="-10" r="1"/>
</svg>)svg");
    EXPECT_TRUE(svg.Lines.empty());
    EXPECT_EQ(svg.Part("").Bounds, (Rect{{0, 0}, {1, 0.2f}}));    // the y axis points up
    EXPECT_EQ(svg.Part("magazine").Bounds, (Rect{{0.5f, -0.2f}, {0.7f, 0}}));
    EXPECT_EQ(svg.Part("").Vertices[0].Tint, 0xff0080ffu);
    EXPECT_EQ(svg.Result.Points.at("muzzle"), (Vec2{1, 0.1f}));
    EXPECT_EQ(svg.Result.Frame, (Rect{{-0.5f, -0.4f}, {1.5f, 0.4f}}));
}

TEST(Svg, FillsAndStrokesCoverWhatTheyShould)
{
    struct Case {
        const char* Shape;
        float Area;    // square units
    };
    for (const auto& [shape, area] :
         {Case{R"(<rect width="100" height="50" fill="#fff"/>)", 0.5f}, Case{R"(<circle r="50" fill="#fff"/>)", Pi / 4},
          Case{R"(<path d="M0 0H100V100H0ZM25 25H75V75H25Z" fill="#fff" fill-rule="evenodd"/>)", 0.75f},
          Case{R"(<path d="M0 0L100 0" fill="none" stroke="#fff" stroke-width="10"/>)", 0.1f},
          Case{R"(<path d="M0 0C0 100 100 100 100 0Z" fill="#fff"/>)", 0.6f}}) {
        const Reading svg("<svg viewBox=\"0 0 100 100\">" + std::string(shape) + "</svg>");
        EXPECT_NEAR(AreaOf(svg.Part("")), area, area * 0.01f) << shape;
    }
}

TEST(Svg, ShowsOtherDrawingsAndCutsThemAtTheFrame)
{
    const auto ignore = [](int, const std::string&) {};
    const Picture picture = ReadSvg(
        R"(<svg viewBox="0 0 100 100" overflow="hidden"><g opacity="0.5"><image href="a.svg" x="50" y="0" width="100" height="100"/></g></svg>)",
        ignore, [&](const std::string& file) {
            EXPECT_EQ(file, "a.svg");
            return ReadSvg(R"(<svg viewBox="-5 -5 10 10"><circle r="5" fill="#fff"/></svg>)", ignore);
        });
    ASSERT_EQ(picture.Parts.size(), 1u);
    EXPECT_EQ(picture.Parts[0].Shape.Vertices[0].Tint, 0x80808080u);
    EXPECT_NEAR(AreaOf(picture.Parts[0].Shape), Pi / 8, 0.02f);    // the frame cuts off its right half
}

TEST(Svg, AnotherDrawingStandsInColouredLightButItsLampsShine)
{
    const auto ignore = [](int, const std::string&) {};
    const Picture picture = ReadSvg(R"(<svg viewBox="0 0 10 10"><image href="a.svg" width="10" height="10" color="#ff8000"/></svg>)",
                                    ignore, [&](const std::string&) {
                                        return ReadSvg(R"(<svg viewBox="0 0 10 10"><rect width="5" height="5" fill="#fff"/>)"
                                                       R"(<g id="lights"><rect width="5" height="5" fill="#fff"/></g></svg>)",
                                                       ignore);
                                    });
    ASSERT_EQ(picture.Parts.size(), 1u);
    EXPECT_EQ(picture.Parts[0].Shape.Vertices.front().Tint, 0xff0080ffu);
    EXPECT_EQ(picture.Parts[0].Shape.Vertices.back().Tint, 0xffffffffu);
}

TEST(Svg, AnotherDrawingIsTakenOverInOtherPaints)
{
    const auto ignore = [](int, const std::string&) {};
    const Picture picture = ReadSvg(
        R"(<svg viewBox="0 0 10 10"><image href="a.svg" repaint="#ff0000 #00ff00"/><g id="mark"><rect width="1" height="1" fill="#fff"/></g></svg>)",
        ignore, [&](const std::string&) {
            return ReadSvg(R"(<svg viewBox="0 0 10 10"><rect width="5" height="5" fill="#ff0000"/>)"
                           R"(<g id="mark"><rect width="5" height="5" fill="#ff0000"/></g>)"
                           R"(<g id="gun"><rect width="5" height="5" fill="#0000ff"/></g><circle id="point-muzzle" r="1"/></svg>)",
                           ignore);
        });
    ASSERT_EQ(picture.Parts.size(), 3u);
    EXPECT_EQ(picture.Parts[0].Shape.Vertices[0].Tint, 0xff00ff00u);
    EXPECT_EQ(picture.Parts[1].Name, "gun");
    EXPECT_EQ(picture.Parts[1].Shape.Vertices[0].Tint, 0xffff0000u);
    EXPECT_EQ(picture.Parts[2].Shape.Vertices[0].Tint, 0xffffffffu);    // the new mark replaces the one of the other drawing
    EXPECT_TRUE(picture.Points.contains("muzzle"));
}

TEST(Svg, WhatCantBeDrawnIsReportedWithItsLine)
{
    const Reading svg("<svg viewBox=\"0 0 10 10\">\n<text>no</text>\n<rect width=\"5\" height=\"5\" fill=\"#fff\"/>\n"
                      "<path d=\"M0 0L\" fill=\"#fff\"/>\n<rect width=\"50%\" height=\"5\"/>\n</svg>");
    EXPECT_EQ(svg.Lines, (std::vector{2, 4, 5}));
    EXPECT_FALSE(svg.Part("").Triangles.empty());    // the valid shapes are still drawn
}
