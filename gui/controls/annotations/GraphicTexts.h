#pragma once

// The annotations that carry text: a text at a point, and a note that points at something.

#include <algorithm>
#include <string>
#include <string_view>

#include "gui/controls/annotations/GraphicShapes.h"

struct GraphicFontFamily {
    enum Enum : int { Default, Decorative, Roman, Script, Swiss, Modern };
};
struct GraphicFontStyle {
    enum Enum : int { Normal, Italic };
};
struct GraphicFontWeight {
    enum Enum : int { Normal, Light, Bold };
};
struct GraphicFontEncoding {
    enum Enum : int { Default, System };
};

class GraphicObjectBaseText : public GraphicObjectBaseRectangle {
  public:
    void SetText(std::string text) { m_text = std::move(text); }
    // In points on the screen, whatever the zoom.
    void SetFontSize(int size) { m_fontSize = std::clamp(size, 1, 500); }
    void SetFontFamily(int family) { m_fontFamily = std::clamp<int>(family, 0, GraphicFontFamily::Modern); }
    void SetFontStyle(int style) { m_fontStyle = std::clamp<int>(style, 0, GraphicFontStyle::Italic); }
    void SetFontWeight(int weight) { m_fontWeight = std::clamp<int>(weight, 0, GraphicFontWeight::Bold); }
    void SetUnderlined(bool underlined) { m_underlined = underlined; }
    // Refuses an empty name.
    bool SetFaceName(const std::string& name);
    bool SetEncoding(int encoding) { return StoreUpTo(GraphicFontEncoding::System, encoding, m_encoding); }

    const std::string& GetText() const { return m_text; }
    int GetFontSize() const { return m_fontSize; }
    int GetFontFamily() const { return m_fontFamily; }
    int GetFontStyle() const { return m_fontStyle; }
    int GetFontWeight() const { return m_fontWeight; }
    bool IsUnderlined() const { return m_underlined; }
    // Empty for any face of the family.
    const std::string& GetFaceName() const { return m_faceName; }
    int GetEncoding() const { return m_encoding; }

  private:
    std::string m_text;
    std::string m_faceName;
    int m_fontSize = 12;
    int m_fontFamily = GraphicFontFamily::Default;
    int m_fontStyle = GraphicFontStyle::Normal;
    int m_fontWeight = GraphicFontWeight::Normal;
    int m_encoding = GraphicFontEncoding::Default;
    bool m_underlined = false;
};

// The point of a text's box that lies on its anchor.
struct GraphicTextOrigin {
    enum Enum : int { TopLeft, TopRight, BottomLeft, BottomRight, Centre };
};

class GraphicObjectText : public GraphicObjectBaseText {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Text; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitText(*this); }

    void SetAngle(float angle) { m_angle = angle; }
    float GetAngle() const { return m_angle; }

    void SetTextOrigin(int origin) { m_textOrigin = origin; }
    int GetTextOrigin() const { return m_textOrigin; }

    // An undefined colour is ignored.
    void SetBackgroundColour(const GraphicObjectColor& colour);
    const GraphicObjectColor& GetBackgroundColour() const { return m_background; }
    bool HasBackgroundColour() const { return m_hasBackground; }

  private:
    float m_angle = 0;
    int m_textOrigin = GraphicTextOrigin::TopLeft;
    GraphicObjectColor m_background = GraphicObjectColor::White();
    bool m_hasBackground = false;
};

// The frame around a note's label.
struct GraphicLabelDecoration {
    enum Enum : int { None, Rectangle, Ellipse };
};

// A line with the tip of an arrow at its start and a short label at its end.
class GraphicObjectNote : public GraphicObjectBasePoint {
  public:
    GraphicObjectType::Enum GetType() const override { return GraphicObjectType::Note; }
    bool Accept(GraphicProcessor& processor) const override { return processor.VisitNote(*this); }
    // The label follows, unless it has a colour of its own.
    bool SetColour(const GraphicObjectColor& colour) override;

    // The points keep their own unit.
    void SetStartPoint(const GraphicObjectPoint& point) { m_start = point; }
    void SetEndPoint(const GraphicObjectPoint& point) { m_end = point; }
    const GraphicObjectPoint& GetStartPoint() const { return m_start; }
    const GraphicObjectPoint& GetEndPoint() const { return m_end; }

    void SetShowArrow(bool show) { m_showArrow = show; }
    bool GetShowArrow() const { return m_showArrow; }

    void SetLabel(std::string text) { m_label.SetText(std::move(text)); }
    void SetLabelSize(int size) { m_label.SetFontSize(size); }
    void SetLabelDecoration(int decoration) { m_labelDecoration = decoration; }
    bool SetLabelColour(const GraphicObjectColor& colour) { return m_label.SetColour(colour); }
    // For the reader of layers, which drops the label of a note that shows none.
    void SetShowLabel(bool show) { m_showLabel = show; }

    const std::string& GetLabel() const { return m_label.GetText(); }
    bool HasLabel() const { return !GetLabel().empty(); }
    int GetLabelSize() const { return m_label.GetFontSize(); }
    const GraphicObjectBaseText& GetLabelFont() const { return m_label; }
    int GetLabelDecoration() const { return m_labelDecoration; }
    const GraphicObjectColor& GetLabelColour() const { return m_label.GetColour(); }
    bool HasOwnLabelColour() const { return GetLabelColour() != GetColour(); }
    bool GetShowLabel() const { return m_showLabel; }

    // A longer text that is kept with the note and not drawn.
    void SetAnnotation(std::string text) { m_annotation = std::move(text); }
    const std::string& GetAnnotation() const { return m_annotation; }
    bool HasAnnotation() const { return !m_annotation.empty(); }

  private:
    GraphicObjectPoint m_start;
    GraphicObjectPoint m_end;
    GraphicObjectText m_label;
    std::string m_annotation;
    int m_labelDecoration = GraphicLabelDecoration::Rectangle;
    bool m_showArrow = true;
    bool m_showLabel = true;
};
