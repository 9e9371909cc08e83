# Makes the decoders that protoc generates limit the numbers of a message, see protocol/Numbers.h. Ids and
# times are not limited, and neither are lists, which hold hardly anything else.
/@@protoc_insertion_point\(includes\)/i #include "protocol/Numbers.h"
/_impl_\.\w*(id|time|date|start|reach|expire|now|leave)_ = /b
s/(_impl_\.\w*level\w*_ = )(.*ReadVarint32.*);/\1::korvalt::levelWithin(\2);/
t
s/(_impl_\.\w+_ = )(.*ReadVarint(32|64).*);/\1::korvalt::numberWithin(\2);/
