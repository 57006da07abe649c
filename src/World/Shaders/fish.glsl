// A fish: bends as it swims, opens its jaw, glints through wet scales.
// A vertex's colour: red trails, green is the material, blue follows the lower jaw, alpha is how solid it is.
#include "world"

#ifdef VERTEX
uniform vec4 swim;   // phase of the tail beat, its strength, waves along the body, flutter of the fins
uniform vec4 bend;   // to the side, upwards, angle of the jaw in radians, stiffness
uniform vec2 hinge;  // of the jaw: place and height
centroid out vec3 point;
centroid out vec3 normal;
centroid out vec3 tailwards;
centroid out vec3 upwards;
centroid out vec2 uv;
centroid out vec4 kind;
centroid out float shade;
centroid out vec4 air;

void main() {
    // Here x is the way to the head, y up and z the side, as the bending is written.
    vec3 p = vertexPosition.zyx, n = vertexNormal.zyx;
    float a = bend.z * vertexColour.b, c = cos(a), s = sin(a);
    vec2 d = p.xy - hinge;
    p.xy = hinge + vec2(d.x * c + d.y * s, d.y * c - d.x * s);
    n.xy = vec2(n.x * c + n.y * s, n.y * c - n.x * s);
    p.z += vertexColour.r * vertexColour.r * sin(swim.x - vertexExtra.y * 1.3) * 0.045 * swim.w;

    // A wave runs down the body and grows towards the tail.
    float b = 0.46 - p.x, b2 = b * b;
    float grow = swim.y * mix(0.016 - 0.050 * b + 0.125 * b2, 0.004 + 0.085 * b2 * b2, bend.w);
    float slope = swim.y * mix(-0.050 + 0.25 * b, 0.34 * b2 * b, bend.w);
    float wave = swim.z * b - swim.x;
    float aside = grow * sin(wave);
    float turned = atan(slope * sin(wave) + grow * swim.z * cos(wave));
    // One steady bend more, for a turn or a leap.
    // Skull and bill are stiff: what is ahead of the jaw's hinge goes on straight.
    float ahead = max(0.0, p.x - hinge.x);
    float e = ahead - p.x, k = abs(bend.x) < 1e-3 ? 1e-3 : bend.x, h = turned + bend.x * e, ch = cos(h), sh = sin(h);
    vec2 o = vec2(-sin(k * e) / k, (1.0 - cos(k * e)) / k) + aside * vec2(sin(k * e), cos(k * e)) + ahead * vec2(cos(k * e), -sin(k * e));
    p = vec3(o.x + p.z * sh, p.y, o.y + p.z * ch);
    n = vec3(n.x * ch + n.z * sh, n.y, -n.x * sh + n.z * ch);
    vec3 along = vec3(ch, 0.0, -sh);
    // And one in the upright plane.
    ahead = max(0.0, p.x - hinge.x);
    float r = abs(bend.y) < 1e-3 ? 1e-3 : bend.y, g = (ahead - p.x) * r;
    c = cos(g); s = sin(g);
    p.xy = vec2(-s / r, (1.0 - c) / r) + p.y * vec2(s, c) + ahead * vec2(c, -s);
    n.xy = vec2(n.x * c + n.y * s, -n.x * s + n.y * c);
    along.xy = vec2(along.x * c, -along.x * s);

    vec4 at = meshToWorld * vec4(p.zyx, 1.0);
    mat3 turn = mat3(meshToWorld);
    point = at.xyz;
    normal = turn * n.zyx;
    tailwards = -(turn * along.zyx);
    upwards = turn * vec3(0.0, c, s);
    uv = vertexUv;
    kind = vertexColour;
    shade = vertexExtra.x;
    air = airTo(point);
    gl_Position = worldToClip * at;
}
#endif

#ifdef FRAGMENT
centroid in vec3 point;
centroid in vec3 normal;
centroid in vec3 tailwards;
centroid in vec3 upwards;
centroid in vec2 uv;
centroid in vec4 kind;
centroid in float shade;
centroid in vec4 air;
out vec4 result;
uniform sampler2D colours;
uniform sampler2D relief;
uniform vec4 look;   // gloss, light from behind along its outline, limelight, metres from the eye within which it fades

#ifdef UNDER_WATER
#define LAMP 1.0
#define SKY waterLit.rgb
#define SUN (mix(waterLit.rgb, vec3(1.0, 0.96, 0.78), 0.45) * 0.7)
#define GROUND waterDeep.rgb
#else
#define LAMP 1.12
#define SKY skyLight.rgb
#define SUN sunColour.rgb
#define GROUND groundLight.rgb
#endif

vec3 lightOn(vec3 n, vec3 toEye, bool fin) {
    float lit = dot(n, sunDirection.xyz);
#ifdef UNDER_WATER
    // A soft light from the eye keeps what the player looks at in colour.
    vec3 light = lightBelow(point, n, shade) * 0.85 + (0.20 + 0.80 * max(dot(n, normalize(toEye + vec3(0.0, 0.5, 0.0))), 0.0)) * shade;
#else
    float soft = clamp(lit * 0.72 + 0.28, 0.0, 1.0);
    vec3 light = ambientLight(n) * shade + SUN * soft * soft * 0.85 * mix(0.6, 1.0, shade);
#endif
    light = mix(light, light * 0.32 + limelight(n, toEye, shade) * LAMP, look.z);
    // Light shines through fins.
    return fin ? light * 0.85 + SUN * 0.50 * clamp(-lit * 0.8 + 0.2, 0.0, 1.0) : light;
}

void main() {
    vec3 smoothN = normalize(normal), toEye = normalize(eye.xyz - point), sun = sunDirection.xyz;
    vec3 sky = SKY, ground = GROUND;
#ifndef UNDER_WATER
    // Under a dark sky the scales of a fish in the limelight still have something bright to mirror.
    sky = mix(sky, max(sky, vec3(0.78, 0.86, 0.92)), look.z);
    ground = mix(ground, max(ground, vec3(0.34, 0.36, 0.36)), look.z);
#endif
    vec4 paint = texture(colours, uv);
    vec3 slope = texture(relief, uv).rgb;
    bool fin = kind.g > 0.2 && kind.g < 0.5, isEye = kind.g > 0.5 && kind.g < 0.8, mouth = kind.g > 0.8;
    vec3 n = smoothN;
    if (!isEye && !mouth)
        n = normalize(n - (normalize(tailwards) * (slope.r - 0.502) + normalize(upwards) * (slope.g - 0.502)) * (fin ? 0.9 : 1.5));
    vec3 light = lightOn(n, toEye, fin);
    vec3 colour = paint.rgb * light;

    float edge = 1.0 - clamp(dot(smoothN, toEye), 0.0, 1.0);
    edge = edge * edge * edge;
    float glint = clamp(dot(n, normalize(sun + toEye)), 0.0, 1.0);
    float gloss = (mouth ? 0.5 : fin ? 0.35 : 1.0) * look.x;
    // A soft window of sky on the wet back, and polished flanks that show what is around.
    vec3 mirrored = reflect(-toEye, normalize(mix(smoothN, n, 0.35)));
    float window = smoothstep(0.52, 0.80, mirrored.y) * (1.0 - smoothstep(0.93, 1.0, mirrored.y) * 0.5);
    float silver = mouth || isEye || fin ? 0.0 : slope.b;
    vec3 polished = mix(ground, sky * 1.25, smoothstep(-0.6, 0.5, reflect(-toEye, n).y));
    colour = mix(colour, (paint.rgb * 0.45 + 0.55) * polished * (0.75 + 0.25 * shade), silver * 0.55);
    float g8 = glint * glint; g8 *= g8; g8 *= g8;
    float g24 = g8 * g8 * g8;
    colour += gloss * (SUN * (g24 * 0.20 + g24 * g24 * g24 * g24 * 0.55) * (1.0 + silver) + sky * (window * 0.13 + edge * 0.22));
    colour += SUN * edge * clamp(dot(smoothN, sun) * 0.9 + 0.35, 0.0, 1.0) * (fin ? 0.15 : 0.45) * clamp(look.x, 0.4, 1.2);
    colour += look.z * (fin ? 0.10 : 0.60) * edge * mix(sky, vec3(1.0, 0.96, 0.82), 0.6) * smoothstep(-0.7, 0.4, smoothN.y);
    colour += look.y * (fin ? 0.25 : 1.0) * smoothstep(0.35, 1.05, 1.0 - abs(dot(smoothN, toEye))) * smoothstep(-0.5, 0.5, smoothN.y) * vec3(1.0, 0.96, 0.84);
#ifndef UNDER_WATER
    // Wet scales glitter in it as the fish moves.
    float wet = clamp(dot(n, normalize(toEye * 2.0 + vec3(-0.30, 0.45, 0.0))), 0.0, 1.0);
    wet *= wet; wet *= wet; wet *= wet; wet *= wet; wet *= wet;
    colour += look.z * gloss * wet * wet * vec3(0.34, 0.33, 0.30);
#endif
    if (isEye) {
        float spark = smoothstep(0.85, 0.98, min(paint.r, min(paint.g, paint.b)));
        colour = mix(paint.rgb * (light * 0.75 + 0.25) + sky * edge * 0.35 + SUN * g24 * g24 * 0.35, vec3(1.0, 0.99, 0.95), spark);
    }
    if (mouth)
        colour = paint.rgb * mix(vec3(0.62, 0.30, 0.26), vec3(1.0), shade) * (shade * 0.85 + 0.15) * (light * 0.75 + 0.2) + SUN * g24 * 0.2 * shade;

#ifdef UNDER_WATER
    // Fish are what one looks for: they stand out a little.
    float hidden = air.a * mix(0.82, 0.20, look.z);
#else
    float hidden = air.a;
#endif
    result = vec4(mix(colour, air.rgb, hidden), fin ? kind.a * paint.a : 1.0);
#ifdef UNDER_WATER
    // One that swims past the eye must not hide the lure.
    result.a *= smoothstep(0.45 * look.w, look.w, length(eye.xyz - point));
#endif
}
#endif
