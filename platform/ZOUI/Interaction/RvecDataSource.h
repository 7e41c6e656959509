// Which value of a command a field of a toolbar or dialog stands for.
#pragma once

#include "ZOUI/Interaction/Editor.h"
#include "ZOUI/Interaction/Modifier.h"

// Gives a field one way to read the text of what it stands for and to read or set its validity,
// whether that is one dimension of a modifier or a plain editor. The sources keep bare pointers
// and own nothing, so the modifier or editor has to outlive their use. Without one, the text is
// empty and the source isn't valid.
class ZOxRvecDataSource
{
public:
    virtual ~ZOxRvecDataSource() = default;

    virtual std::wstring Text() const = 0;
    virtual bool IsValid() const = 0;
    virtual void SetValid(bool isValid) = 0;
    // What was typed and isn't a value; the command keeps its old one.
    virtual const std::wstring& InvalidValue() const { return m_invalidValue; }
    // Kept in the source alone: neither Text nor IsValid changes by it.
    virtual void InvalidValue(const std::wstring& text) { m_invalidValue = text; }

private:
    std::wstring m_invalidValue;
};

class WAxRvecModifierDataSource : public ZOxRvecDataSource
{
public:
    WAxRvecModifierDataSource() = default; // nothing's
    WAxRvecModifierDataSource(WAxModifier* modifier, uint32_t dimension) : m_modifier(modifier), m_dimension(dimension)
    {
    }

    WAxModifier* Modifier() const { return m_modifier; }
    uint32_t Dimension() const { return m_dimension; }

    std::wstring Text() const override
    {
        return m_modifier ? m_modifier->GetDimensionText(m_dimension) : std::wstring();
    }
    bool IsValid() const override { return m_modifier && m_modifier->GetValueState(m_dimension); }
    void SetValid(bool isValid) override
    {
        if (m_modifier)
            m_modifier->SetValueState(m_dimension, isValid);
    }
    // Two sources that are nobody's are the same. The kept invalid text doesn't count.
    bool IsSameAs(const WAxRvecModifierDataSource& other) const
    {
        return m_modifier == other.m_modifier && m_dimension == other.m_dimension;
    }

private:
    WAxModifier* m_modifier = nullptr;
    uint32_t m_dimension = 0;
};

// A plain text.
class WAxEditEditorDataSource : public ZOxRvecDataSource
{
public:
    explicit WAxEditEditorDataSource(WAxEditor* editor = nullptr) : m_editor(editor) {}

    WAxEditor* Editor() const { return m_editor; }

    std::wstring Text() const override { return m_editor ? m_editor->Get() : std::wstring(); }
    // Any text will do, even an empty one, so only a missing editor makes it invalid, and SetValid
    // has nothing to store.
    bool IsValid() const override { return m_editor != nullptr; }
    void SetValid(bool) override {}

private:
    WAxEditor* m_editor;
};
