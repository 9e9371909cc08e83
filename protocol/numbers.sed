# Makes the decoders that protoc generates limit the numbers of a message, see protocol/Numbers.h. Ids and
# moments are not limited, and neither are lists, which hold hardly anything else. Above each field's decoder
# stands its line of the schema.
/@@protoc_insertion_point\(includes\)/i #include "protocol/Numbers.h"
/^      \/\/ (optional|required) int.*(id = |\(\.pb\.moment\) = true)/I,/ReadVarint/b
s/(_impl_\.\w*level\w*_ = )(.*ReadVarint32.*);/\1::korvalt::levelWithin(\2);/
t
s/(_impl_\.\w+_ = )(.*ReadVarint(32|64).*);/\1::korvalt::numberWithin(\2);/
