// The rows of the body browser: a tree of what documents hold and what bodies are made of, built before it opens.
#pragma once

#include "QvSrv/Debug/DebugBodyUtil.h"
#include "Vy-Qoj/Structure.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class IDumpObj;
class ZOxSceneDoc;

class QVxDebugBodyData
{
public:
    QVxDebugBodyData() = default;
    QVxDebugBodyData(const QVxDebugBodyData&) = delete;
    QVxDebugBodyData& operator=(const QVxDebugBodyData&) = delete;
    virtual ~QVxDebugBodyData() = default;

    virtual std::wstring GetText() const = 0;
    virtual std::wstring GetDetails() const { return {}; }

    template <class Row, class... Arguments> Row& Add(Arguments&&... arguments) // below it, behind the others
    {
        auto row = std::make_unique<Row>(std::forward<Arguments>(arguments)...);
        Row& added = *row;
        m_children.push_back(std::move(row));
        return added;
    }
    const std::vector<std::unique_ptr<QVxDebugBodyData>>& GetChildren() const { return m_children; }

private:
    std::vector<std::unique_ptr<QVxDebugBodyData>> m_children;
};

class QVxDummyDebugBodyData : public QVxDebugBodyData
{
public:
    explicit QVxDummyDebugBodyData(std::wstring text, std::wstring details = {})
        : m_text(std::move(text)), m_details(std::move(details))
    {
    }

    std::wstring GetText() const override { return m_text; }
    std::wstring GetDetails() const override { return m_details; }

private:
    std::wstring m_text, m_details;
};

class QVxIDumpDebugBodyData : public QVxDebugBodyData
{
public:
    explicit QVxIDumpDebugBodyData(const IDumpObj& object) : m_object(object) {}

    std::wstring GetText() const override;

private:
    const IDumpObj& m_object; // outlives the browser
};

// An entity of the modeler. Coedges, shells, lumps and wires are known by what they consist of.
class QVxVYxENTITYDebugBodyData : public QVxDebugBodyData
{
public:
    enum class EKind : uint8_t
    {
        Face = 0,
        Edge = 1,
        Coedge = 2,
        Vertex = 3,
        Loop = 4,
        Body = 5,
        Shell = 6,
        Lump = 7,
        Wire = 8,
    };

    // The address tells it from the others of its kind in the body.
    QVxVYxENTITYDebugBodyData(EKind kind, const VYxENTITY& entity, uint32_t address);
    QVxVYxENTITYDebugBodyData(EKind kind, std::vector<VYxENTITY> parts, uint32_t address);

    EKind GetKind() const { return m_kind; }
    // The one that it is; of a coedge the edge, and empty for shells, lumps and wires.
    VYxENTITY GetEntity() const { return m_isWhole ? m_parts.front() : VYxENTITY(); }
    VYxBODY GetBody() const;
    const std::vector<VYxENTITY>& GetParts() const { return m_parts; }
    void SetLabel(std::wstring label) { m_label = std::move(label); }
    void SetSource(uint32_t address) { m_source = address; } // from which it was made; 0: nobody knows

    std::wstring GetText() const override;
    std::wstring GetDetails() const override;

protected:
    virtual std::wstring GetKindName() const;

private:
    const EKind m_kind;
    const bool m_isWhole;
    const std::vector<VYxENTITY> m_parts;
    const uint32_t m_address;
    std::wstring m_label;
    uint32_t m_source = 0;
    mutable std::optional<std::wstring> m_details; // once they were asked for
};

class QVxVYxVERTEXDebugBodyData : public QVxVYxENTITYDebugBodyData
{
public:
    QVxVYxVERTEXDebugBodyData(const VYxVERTEX& vertex, bool isStart);

protected:
    std::wstring GetKindName() const override { return m_isStart ? L"Start Vertex" : L"End Vertex"; }

private:
    const bool m_isStart;
};

class QVxVYxATTRIBDebugBodyData : public QVxDebugBodyData
{
public:
    QVxVYxATTRIBDebugBodyData(VYxAttrib attrib, uint32_t address) : m_attrib(std::move(attrib)), m_address(address) {}

    std::wstring GetText() const override;
    std::wstring GetDetails() const override { return m_attrib.name + L": " + m_attrib.value; }

private:
    const VYxAttrib m_attrib;
    const uint32_t m_address;
};

class QVxDebugBodyHelpers
{
public:
    static void FillTree(const std::vector<VYxBODY>& bodies, QVxDebugBodyData& parent); // with all that they consist of
    static void FillTree(const std::vector<QVxCollectedBody>& bodies, QVxDebugBodyData& parent);
    static void FillTree(const ZOxSceneDoc& document, QVxDebugBodyData& parent); // the bodies of its model
};
