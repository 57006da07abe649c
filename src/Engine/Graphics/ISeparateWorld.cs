namespace Vantor.Engine.Graphics;

/// <summary>A component whose object is a little world of its own: what lies below it is seen by its camera only.</summary>
interface ISeparateWorld;
