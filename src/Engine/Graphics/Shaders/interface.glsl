// Sprites and rounded shapes of the interface. One instance is one `PaintItem`.

#ifdef VERTEX
layout(location = 0) in vec4 centerAndAxisX;
layout(location = 1) in vec4 axisYAndHalf;
layout(location = 2) in vec4 sourceIn;
layout(location = 3) in vec4 styleIn;
layout(location = 4) in vec4 arcIn;
layout(location = 5) in vec4 clipIn;
layout(location = 6) in vec4 hole;
layout(location = 7) in vec4 topIn;
layout(location = 8) in vec4 middleIn;
layout(location = 9) in vec4 bottomIn;
layout(location = 10) in float tileIn;
uniform vec2 window;
out vec2 local;
out vec2 at; // in window pixels; Mesa may mirror `gl_FragCoord` in a picture that was just cleared
flat out vec2 halfSize;
flat out vec4 source, style, arc, clip, wedge, top, middle, bottom;
flat out float pixel, tile;
const vec2 corners[4] = vec2[4](vec2(0, 0), vec2(1, 0), vec2(1, 1), vec2(0, 1));

void main() {
    vec2 axisX = centerAndAxisX.zw, axisY = axisYAndHalf.xy;
    halfSize = axisYAndHalf.zw;
    source = sourceIn; style = styleIn; arc = arcIn; clip = clipIn; tile = tileIn;
    top = topIn; middle = middleIn; bottom = bottomIn;
    pixel = 1.0 / max(1e-4, min(length(axisX), length(axisY)));
    // The sides of the arc, as the ways from them into it.
    float from = arc.x * 6.2831853, to = (arc.x + arc.y) * 6.2831853;
    wedge = vec4(cos(from), -sin(from), -cos(to), sin(to));

    vec2 corner = corners[gl_VertexID & 3];
    vec2 reach = halfSize + (style.w < 0.5 ? 0.0 : pixel + style.y * 2.5);
    // Without a hole all its corners lie in one of the outer ones, which leaves two triangles.
    local = gl_VertexID < 4 ? mix(-reach, reach, corner) : hole.xy == hole.zw ? -reach : mix(hole.xy, hole.zw, corner);
    vec2 place = centerAndAxisX.xy + axisX * local.x + axisY * local.y;
    if (axisX.y == 0.0 && axisY.x == 0.0 && axisX.x != 0.0 && axisY.y != 0.0) {
        // Upright things are cut off here instead of pixel by pixel.
        place = clamp(place, clip.xy, max(clip.xy, clip.zw));
        local = (place - centerAndAxisX.xy) / vec2(axisX.x, axisY.y);
    }
    at = place;
    gl_Position = vec4(place / window * 2.0 - 1.0, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec2 local, at;
flat in vec2 halfSize;
flat in vec4 source, style, arc, clip, wedge, top, middle, bottom;
flat in float pixel, tile;
uniform sampler2DArray atlas;
#if defined(OUTSIDE) || defined(COPY)
uniform sampler2D outside;
#endif
out vec4 result;

vec4 look(vec2 at) {
#ifdef OUTSIDE
    if (arc.w > 5.5)
        return textureLod(outside, at, 0.0);
#endif
    return textureLod(atlas, vec3(at, arc.w), 0.0);
}

void main() {
#ifdef COPY
    result = texelFetch(outside, ivec2(gl_FragCoord.xy), 0);
#else
    if (any(lessThan(at, clip.xy)) || any(greaterThan(at, clip.zw)))
        discard;
    float down = clamp(0.5 - local.y / max(1e-4, halfSize.y * 2.0), 0.0, 1.0);
    vec4 colour = down < arc.z ? mix(top, middle, down / max(arc.z, 1e-4)) : mix(middle, bottom, (down - arc.z) / max(1.0 - arc.z, 1e-4));

    // How far outside the arc, negative inside.
    vec2 inside = vec2(dot(wedge.xy, local), dot(wedge.zw, local));
    float beyond = arc.y >= 1.0 ? -1e6 : -(arc.y <= 0.5 ? min(inside.x, inside.y) : max(inside.x, inside.y));

    vec2 corner = abs(local) - halfSize + style.x;
    float away = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - style.x;
    away = style.z > 0.0 ? abs(away + style.z * 0.5) - style.z * 0.5 : away;
    away = max(style.w < 0.5 ? -1e6 : away, beyond);
    float cover = clamp(0.5 - away / max(pixel, style.y * 3.76), 0.0, 1.0);
    // The soft edge of a shadow.
    cover = style.y > 0.0 ? cover * cover * (3.0 - 2.0 * cover) : cover;

    vec2 part = style.w > 1.5 ? clamp(fract(local / tile), 0.002, 0.998) : local / max(halfSize, vec2(1e-4)) * 0.5 + 0.5;
    vec4 picture = style.w > 0.5 && style.w < 1.5 ? vec4(1.0) : look(mix(source.xy, source.zw, part));
    result = colour * cover * (style.w > 1.5 ? vec4(picture.a) : picture);
#endif
}
#endif
