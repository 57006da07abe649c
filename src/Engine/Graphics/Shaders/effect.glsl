// What every image effect begins with: it draws `picture` anew, and `uv` runs over it from 0 to 1.
#include "world"

#ifdef VERTEX
out vec2 uv;
void main() {
    uv = vertexUv;
    gl_Position = vec4(vertexPosition.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec2 uv;
out vec4 result;
uniform sampler2D picture;
#endif
