// Where something lies on a face or an edge of a part, so that it stays there: what other steps cut off, cover or join
// changes nothing. When the step itself changes that made the face, the place goes along, in proportion to the box
// around that. On a body that was taken over from elsewhere, places stay as they are.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "pkge232/BBox.h"

#include <vector>

class KYxBody;

class KYxPlaceOnFace
{
public:
    // The body may be any of the part.
    KYxPlaceOnFace(const KYxBody& body, const _GeomId& name);

    struct Place
    {
        PkGePoint3d relative{}; // from 0 at the one end of the face to 1 at the other, along each axis
        BBox face{};            // as its step has left it
        BBox tools{};           // of the step; empty when it has none

        PkGePoint3d GetPoint() const;

        bool operator==(const Place&) const = default;
    };
    Place GetPlace(const PkGePoint3d& point) const;
    Place Follow(const Place& place) const;                 // as it is now
    PkGePoint3d GetNearest(const PkGePoint3d& point) const; // the point itself when it lies within

    // Of the pieces into which it was cut the one at the point, or else the nearest.
    static VYxENTITY FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point);

private:
    BBox FindPickedPiece() const; // what is left of it, if anything; the whole face when that was picked

    const KYxBody* m_body;
    _GeomId m_name;
    BBox m_box, m_tools;
    bool m_isKnown = true; // otherwise any point is right
};

template <class Archive> void TQuFields(Archive& archive, KYxPlaceOnFace::Place& place)
{
    archive(place.relative, place.face, place.tools);
}

// The pieces into which a face or an edge was cut, as they are now. What belongs to one of them has its name and its
// place, which is the box around it: without end where the whole face is flat, or ends beside other pieces. As long as
// the face is cut in the same way, the name tells which piece that is, wherever it has moved. Cuts that come, go or
// change their order leave it where it is, and give it another name. While it is one with others, or a part of it is
// gone, both stay what they were: a slot that doesn't go right through now may do so again.
class KYxPieces
{
public:
    explicit KYxPieces(const std::vector<VYxENTITY>& all);

    // Those that are meant, if any is left. Without a place the name decides.
    std::vector<VYxENTITY> Find(const _GeomId& name, const BBox& place) const { return Find(name, place, true); }
    // Makes them those of now, as long as it is whole and alone. `cuts` tells how the face was cut when it last was.
    void Follow(_GeomId& name, BBox& place, uint32_t& cuts) const;

private:
    struct Piece
    {
        VYxENTITY entity;
        _GeomId id;
        BBox box, place;
    };

    std::vector<VYxENTITY> Find(const _GeomId& name, const BBox& place, bool canBeCut) const;
    uint32_t GetCuts() const; // a checksum of all names

    std::vector<Piece> m_all;
    BBox m_whole;
};
