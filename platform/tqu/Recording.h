// How the objects hand what they replace to the open transaction. For the files of this folder.
#pragma once

#include <cstdint>
#include <memory>

class TQuIDed;
class TQuTxnBulletin;

namespace tqu {

// Names the stretch of recording that runs now; 0 when nothing is recorded. Every transaction that starts or ends
// begins a new stretch, so that what was written before and after it is told apart.
uint64_t CurrentEpoch();
uint64_t NewStamp(); // a number that neither an epoch nor another stamp has

void Record(std::unique_ptr<TQuTxnBulletin> bulletin);
void RecordCreation(TQuIDed& object);
void DeleteObject(TQuIDed& object);

} // namespace tqu
