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

    // Where it was when the steps of the part last came, went or changed their order. From there the values of now lead
    // to the present place, whichever were typed meanwhile.
    struct Put
    {
        Place place{};
        BBox piece{};       // on which it lay
        uint32_t steps = 0; // tells which these are; 0: nobody knows

        bool operator==(const Put&) const = default;
    };
    Place Follow(const Place& place, Put& put) const;       // as it is now
    PkGePoint3d GetNearest(const PkGePoint3d& point) const; // the point itself when it lies within

    // Of the pieces into which it was cut the one at the point, or else the nearest.
    static VYxENTITY FindPiece(const KYxBody& body, const _GeomId& name, const PkGePoint3d& point);

private:
    Place Follow(const Put& put) const;
    BBox FindPickedPiece(const PkGePoint3d& point) const; // what is left of it; the whole face when that was picked

    const KYxBody* m_body;
    _GeomId m_name;
    BBox m_box, m_tools;
    bool m_isKnown = true; // otherwise any point is right
};

template <class Archive> void TQuFields(Archive& archive, KYxPlaceOnFace::Place& place)
{
    archive(place.relative, place.face, place.tools);
}
template <class Archive> void TQuFields(Archive& archive, KYxPlaceOnFace::Put& put)
{
    archive(put.place, put.piece, put.steps);
}

// The pieces into which a face or an edge was cut, as they are now. What belongs to one of them has its name and its
// place, which is the box around it: without end where the whole face is flat, or ends beside other pieces. Values that
// are typed leave it its name, wherever it moves. Steps that come, go or change their order leave it where it is, and
// give it another name. While it is one with others both stay what they were: a slot that doesn't go right through now
// may do so again.
class KYxPieces
{
public:
    explicit KYxPieces(const std::vector<VYxENTITY>& all);

    // Those that are meant, if any is left. Without a place the name decides.
    std::vector<VYxENTITY> Find(const _GeomId& name, const BBox& place) const { return Find(name, place, true); }
    // Makes them those of now, as long as it is whole and alone. `steps` tells which steps the part then had: of those
    // whose numbers are lower, when there is a `firstLater`.
    void Follow(_GeomId& name, BBox& place, uint32_t& steps, uint32_t firstLater = 0) const;

private:
    struct Piece
    {
        VYxENTITY entity;
        _GeomId id;
        BBox box, place;
    };

    std::vector<VYxENTITY> Find(const _GeomId& name, const BBox& place, bool canBeCut) const;

    std::vector<Piece> m_all;
    BBox m_whole;
};
