# Lets the decoders that protoc has made limit the numbers of a message: protocol/Numbers.h. Ids and moments may
# be as large as they like, and lists hold little else.
/@@protoc_insertion_point\(includes\)/i #include "protocol/Numbers.h"
/_impl_\.\w*(id|time|date|start|reach|expire|now|leave)_ = /b
s/(_impl_\.\w*level\w*_ = )(.*ReadVarint32.*);/\1::korvalt::levelWithin(\2);/
t
s/(_impl_\.\w+_ = )(.*ReadVarint(32|64).*);/\1::korvalt::numberWithin(\2);/
