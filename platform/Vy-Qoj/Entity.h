// Light handles on solids of the geometry kernel and on their faces, edges, loops and vertices.
#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>

struct VYxBodyData;
class VYxBODY;

// Names an entity by the features and roles that made it: "F3.top" is the top of what feature 3 made, "E3.front|3.top"
// the edge between two faces. It finds the entity again after the body was recomputed, and in another process.
struct _GeomId
{
    std::string text;

    bool IsEmpty() const { return text.empty(); }
    auto operator<=>(const _GeomId&) const = default;
};

template <class Archive> void TQuFields(Archive& archive, _GeomId& id)
{
    archive(id.text);
}

// A handle keeps the geometry that it names alive, also when the model has moved on. Faces, edges, loops and vertices
// are equal when they are the same one of the same body, even if the body was recomputed between them. Bodies are equal
// only while they weren't.
class VYxENTITY
{
public:
    enum class Kind : uint8_t
    {
        None,
        Body,
        Face,
        Edge,
        Loop,
        Vertex
    };

    VYxENTITY() = default;
    VYxENTITY(std::shared_ptr<const VYxBodyData> data, Kind kind, uint32_t index = 0)
        : m_data(std::move(data)), m_index(index), m_kind(m_data ? kind : Kind::None)
    {
    }

    explicit operator bool() const { return m_data != nullptr; }
    Kind GetKind() const { return m_kind; }
    uint32_t GetIndex() const { return m_index; } // among the entities of its kind, in this version of the body
    const std::shared_ptr<const VYxBodyData>& GetData() const { return m_data; }

    _GeomId GetId() const; // empty for an empty handle
    size_t Hash() const;
    bool operator==(const VYxENTITY& other) const;

protected:
    VYxENTITY(const VYxENTITY& other, Kind kind) // empty when the other is of another kind
    {
        if (other.m_kind == kind)
            *this = other;
    }

private:
    std::shared_ptr<const VYxBodyData> m_data;
    uint32_t m_index = 0;
    Kind m_kind = Kind::None;
};

class VYxBODY : public VYxENTITY
{
public:
    VYxBODY() = default;
    explicit VYxBODY(std::shared_ptr<const VYxBodyData> data) : VYxENTITY(std::move(data), Kind::Body) {}
    explicit VYxBODY(const VYxENTITY& entity) : VYxENTITY(entity, Kind::Body) {}
};

class VYxFACE : public VYxENTITY
{
public:
    VYxFACE() = default;
    explicit VYxFACE(const VYxENTITY& entity) : VYxENTITY(entity, Kind::Face) {}
};

class VYxEDGE : public VYxENTITY
{
public:
    VYxEDGE() = default;
    explicit VYxEDGE(const VYxENTITY& entity) : VYxENTITY(entity, Kind::Edge) {}
};

class VYxLOOP : public VYxENTITY
{
public:
    VYxLOOP() = default;
    explicit VYxLOOP(const VYxENTITY& entity) : VYxENTITY(entity, Kind::Loop) {}
};

class VYxVERTEX : public VYxENTITY
{
public:
    VYxVERTEX() = default;
    explicit VYxVERTEX(const VYxENTITY& entity) : VYxENTITY(entity, Kind::Vertex) {}
};

template <class T> requires std::is_base_of_v<VYxENTITY, T> struct std::hash<T>
{
    size_t operator()(const VYxENTITY& entity) const { return entity.Hash(); }
};
