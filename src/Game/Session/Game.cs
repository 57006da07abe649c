/// One outing on the water.
public abstract class Game;
